import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import { DeviceEventEmitter } from 'react-native';
import type { Database } from '@/db/connection';
import { createArticle } from '@/services/catalogue/articles';
import { correctStock } from '@/services/catalogue/stock';
import { getOpportunitiesForBusiness, getOpportunityItems, type OfferDraft } from '@/services/offers/offers';
import { createShop, emptyDatabase, holdDatabase, type Shop } from '../../../tests/support/database';
import { openScreen, press } from '../../../tests/support/screen';
import { withDay } from './DayFields';
import { offeredQuantity, offerPrice } from './offeredArticle';
import { OpportunityPreviewScreen } from './opportunityPreview/OpportunityPreviewScreen';
import { ReferenceEventScreen } from './referenceEvent/ReferenceEventScreen';
import { ReferenceOpportunityScreen } from './referenceOpportunity/ReferenceOpportunityScreen';
import { ReferenceOtherScreen } from './referenceOther/ReferenceOtherScreen';
import { ReferencePromotionScreen } from './referencePromotion/ReferencePromotionScreen';

let db: Database;
let shop: Shop;
beforeEach(async () => {
  db = await emptyDatabase();
  shop = await createShop();
});

const type = (label: string, text: string) => fireEvent.changeText(screen.getByLabelText(label), text);

test.each([
  ['PERCENT', '20', 800],
  ['PERCENT', '12,5', 875],
  ['PERCENT', '7', 930],
  ['PERCENT', '99,9999', null],
  ['PERCENT', '12 500', null],
  ['PERCENT', '100', null],
  ['AMOUNT', '1 200', null],
  ['AMOUNT', '999', 1],
  ['NEW_PRICE', '12 500', 12_500],
  ['NEW_PRICE', '0', 0],
  ['NEW_PRICE', '-5', null],
  ['PERCENT', '', null],
] as const)('an article of 1000 with %s "%s" is offered at %s', (kind, typed, price) => {
  expect(offerPrice(1000, kind, typed)).toBe(price);
});

test.each([
  [7, null, 7],
  [0, '12', 0],
  [-2, '', 0],
  ['untracked', '12,9 sacs', 12],
  ['untracked', '0', null],
  [null, null, null],
] as const)('with %s in stock and "%s" typed, %s are offered', (stock, typed, quantity) => {
  expect(offeredQuantity(stock, typed)).toBe(quantity);
});

test.each([
  [5, 3, null],
  [2, 3, 3],
  [3, 3, 3],
])('a new start on the %s. leaves an end on the %s. as %s', (start, end, left) => {
  const day = (date: number | null) => date && new Date(2027, 0, date);
  const range = { start: new Date(2027, 0, 1), end: new Date(2027, 0, end) };
  expect(withDay(range, 'start', new Date(2027, 0, start)).end).toEqual(day(left));
});

test('the way back from adding an article keeps those that are listed already', async () => {
  await createArticle({
    businessId: shop.businessId,
    createdByUserId: shop.userId,
    articleType: 'PRODUCT',
    name: 'Tomates',
    sellingPrice: 1000,
    initialStock: 7,
  });
  openScreen('ReferencePromotion', ReferencePromotionScreen, { params: shop, session: shop });
  await press('+ Ajouter un article');
  await press(/^Tomates/);
  fireEvent.changeText(screen.getByPlaceholderText('20'), '20');
  await screen.findByText('7 en stock');
  await press('Ajouter à la liste');
  await press('+ Ajouter un article');
  await press('Retour');
  expect(screen.getByText(/800.*7 disponibles/)).toBeTruthy();

  type('Nom de la vente', 'Trop de tomates');
  await press(/Référencer la promotion/);
  const opened = await screen.findByText(/^OpportunityPreview/);
  expect(String(opened.props.children)).toContain('"priceAmount":800,"originalPrice":1000,"quantity":7');
});

test('a product that nobody counts yet can be counted from there, whatever older counts say', async () => {
  const article = { businessId: shop.businessId, createdByUserId: shop.userId, sellingPrice: 1000 };
  const { id } = await createArticle({ ...article, articleType: 'PRODUCT', name: 'Tomates' });
  await db.run(
    `INSERT INTO stock_movements SELECT 'old', business_id, id, created_at, 'CORRECTION', 'IN', 50,
       'STOCK_CORRECTION', id, 'ACTIVE', NULL, created_by_user_id, created_at FROM articles`,
  );
  openScreen('ReferencePromotion', ReferencePromotionScreen, { params: shop, session: shop });
  await press('+ Ajouter un article');
  await press(/^Tomates/);
  await press('Activer le suivi');
  await screen.findByText(/^StockCard/);
  await correctStock(id, 0, shop.userId);
  await act(async () => void DeviceEventEmitter.emit('hardwareBackPress'));
  await screen.findByText('0 en stock');
  // Buyers don't find it as long as nothing is left of it.
  expect(screen.getByText(/^Personne ne voit une offre/)).toBeTruthy();
  await press('Ajuster le stock');
  await screen.findByText(/^StockCard/);
});

test('an event at another place needs its name or address, and one that costs something a price', async () => {
  openScreen('ReferenceEvent', ReferenceEventScreen, { params: shop, session: { ...shop, currency: 'XOF' } });
  type("Nom de l'événement", 'Concert');
  const submit = () => screen.getByRole('button', { name: /Référencer l'événement/ });
  expect(submit()).toBeEnabled();
  await press('Un autre lieu');
  expect(submit()).toBeDisabled();
  type('Adresse ou description', 'Place Bulgarie');
  expect(submit()).toBeEnabled();
  await press('Payante');
  expect(submit()).toBeDisabled();
  type('XOF', '500');
  expect(submit()).toBeEnabled();
});

test.each([
  ['ReferenceOpportunity', ReferenceOpportunityScreen, "Décrivez l'opportunité", /Référencer l'opportunité/],
  ['ReferenceOther', ReferenceOtherScreen, "Qu'est-ce que vous voulez faire découvrir ?", /✨ Référencer/],
] as const)('an offer for one day (%s) ends with that day', async (route, form, description, submit) => {
  openScreen(route, form, { params: shop, session: { ...shop, currency: 'XOF' } });
  type('Titre', 'Portes ouvertes');
  type(description, 'Venez nombreux');
  await press('Choisir une date');
  const today = new Date();
  await press(new RegExp(`^${today.getDate()} `));
  await press(submit);
  const opened = String((await screen.findByText(/^OpportunityPreview/)).props.children);
  const { draft } = JSON.parse(opened.slice('OpportunityPreview '.length));
  expect(new Date(draft.dateEnd).getTime()).toBe(new Date().setHours(23, 59, 59, 999));
});

const aDraft = (): OfferDraft => ({
  businessId: shop.businessId,
  createdByUserId: shop.userId,
  type: 'OPPORTUNITY',
  title: 'Recherche de vendeuses',
  description: 'Du lundi au samedi.',
  forWhom: 'Vendeuses',
  importantInfo: 'Expérience souhaitée.',
  locationType: 'MY_BUSINESS',
  priceType: 'FREE',
  actionType: 'CONTACTER',
});

test('a verified shop is told that its offer can be seen, though the phone was still reading', async () => {
  await db.run(`UPDATE businesses SET certification_status = 'CERTIFIED'`);
  const letGo = await holdDatabase();
  openScreen('OpportunityPreview', OpportunityPreviewScreen, { params: { draft: aDraft() }, session: shop });
  await press('Référencer');
  await letGo();
  await screen.findByText(/maintenant disponible dans Découvrir/);
});

test('one press publishes one offer, with all that the form asked for', async () => {
  const draft = aDraft();
  openScreen('OpportunityPreview', OpportunityPreviewScreen, { params: { draft }, session: shop });
  const button = await screen.findByRole('button', { name: 'Référencer' });
  fireEvent.press(button);
  fireEvent.press(button);
  await screen.findByText(/une fois votre commerce vérifié/);
  await press('OK');
  await waitFor(() => screen.getByText(/^OpportunityTypeSelect/));
  const offers = await getOpportunitiesForBusiness(shop.businessId);
  expect(offers.map((offer) => offer.description)).toEqual([
    'Du lundi au samedi.\nPour : Vendeuses\nExpérience souhaitée.',
  ]);
  expect(await getOpportunityItems(offers.map(({ id }) => id))).toEqual([]);
  expect(await db.all('SELECT id FROM opportunities')).toHaveLength(1);
});

test.each([
  ['Concert', 'Concert\nPlace Bulgarie, Lomé'],
  ['Concert\nPlace Bulgarie, Lomé ', 'Concert\nPlace Bulgarie, Lomé '],
  [undefined, 'Place Bulgarie, Lomé'],
])('buyers of an event described as %j read where it is, once', async (description, published) => {
  const draft: OfferDraft = {
    businessId: shop.businessId,
    createdByUserId: shop.userId,
    type: 'EVENT',
    title: 'Fête du quartier',
    description,
    locationType: 'OTHER',
    locationName: 'Place Bulgarie',
    locationAddress: 'Lomé',
    priceType: 'FREE',
    actionType: 'CONTACTER',
  };
  openScreen('OpportunityPreview', OpportunityPreviewScreen, { params: { draft }, session: shop });
  await press('Référencer');
  await press('OK');
  const [offer] = await getOpportunitiesForBusiness(shop.businessId);
  expect(offer?.description).toBe(published);
});
