import { fireEvent, screen } from '@testing-library/react-native';
import { getDatabase } from '@/db/connection';
import type { Session } from '@/services/accounts/session';
import { createArticle, getArticleById, getCurrentStock, updateArticle } from '@/services/catalogue/articles';
import { correctStock, isArticleStockTracked } from '@/services/catalogue/stock';
import { createShop, emptyDatabase, type Shop } from '../../../../tests/support/database';
import { openScreen, press } from '../../../../tests/support/screen';
import { StockCardScreen } from './StockCardScreen';

let shop: Shop;
let articleId: string;
beforeEach(async () => {
  await emptyDatabase();
  shop = await createShop();
  const article = await createArticle({
    businessId: shop.businessId,
    createdByUserId: shop.userId,
    articleType: 'PRODUCT',
    name: 'Riz',
    sellingPrice: 500,
    initialStock: 7,
  });
  articleId = article.id;
});

const openCard = (rights: Partial<Session> = {}) =>
  openScreen('StockCard', StockCardScreen, {
    params: { ...shop, articleId },
    session: { ...shop, ...rights },
  });
const type = (label: string, text: string) => fireEvent.changeText(screen.getByLabelText(label), text);

test('a count does not undo a price and a name changed since the card was opened', async () => {
  openCard();
  await press('Ajuster le stock');
  await updateArticle(articleId, { name: 'Riz parfumé', sellingPrice: 650 }, shop.userId);
  type('Quantité réellement disponible', '2');
  type("Seuil d'alerte", '3');
  await press('Enregistrer le stock');
  expect(await screen.findByText('Stock faible')).toBeTruthy();
  expect(screen.getByText('−5')).toBeTruthy();
  expect(await getArticleById(articleId)).toMatchObject({
    name: 'Riz parfumé',
    selling_price: 650,
    low_stock_threshold: 3,
  });
});

test('a new threshold alone does not bring back what was sold meanwhile', async () => {
  openCard();
  await press('Ajuster le stock');
  await correctStock(articleId, 4, shop.userId);
  type("Seuil d'alerte", '5');
  await press('Enregistrer le stock');
  expect(await screen.findByText('Stock faible')).toBeTruthy();
  expect(await getCurrentStock(articleId)).toBe(4);
});

test('what is typed while a count is being written does not show as if it were counted', async () => {
  openCard();
  await press('Ajuster le stock');
  type('Quantité réellement disponible', '5');
  type("Seuil d'alerte", '3');
  let endOtherWork = () => {};
  const otherWork = (await getDatabase()).transaction(
    () => new Promise<void>((resolve) => (endOtherWork = resolve)),
  );
  await press('Enregistrer le stock');
  type('Quantité réellement disponible', '6');
  const shown = screen.getByLabelText('Quantité réellement disponible').props.value;
  endOtherWork();
  await otherWork;
  expect(shown).toBe('5');
  await screen.findByText('−2');
});

test('without a threshold, or with less than nothing, nothing can be saved', async () => {
  openCard();
  await press('Ajuster le stock');
  const save = () => screen.getByRole('button', { name: 'Enregistrer le stock' });
  expect(save()).toBeDisabled();
  expect(screen.getByText("Le seuil d'alerte est obligatoire.")).toBeTruthy();
  type("Seuil d'alerte", '3');
  expect(save()).toBeEnabled();
  type('Quantité réellement disponible', '-1');
  expect(save()).toBeDisabled();
});

test('a stock below zero can stay as it is while the threshold changes; a cancelled count is gone', async () => {
  await (await getDatabase()).run(`UPDATE stock_movements SET direction = 'OUT'`);
  openCard();
  await press('Ajuster le stock');
  type('Quantité réellement disponible', '12');
  await press('Annuler', 'link');
  await press('Ajuster le stock');
  expect(screen.getByLabelText('Quantité réellement disponible')).toHaveProp('value', '-7');
  type("Seuil d'alerte", '5');
  await press('Enregistrer le stock');
  await screen.findByText("Seuil d'alerte : 5");
  expect(await getCurrentStock(articleId)).toBe(-7);
});

test('an employee sees only what the owner has granted', async () => {
  openCard({ isOwner: false, permissions: ['REAPPRO_GERER'] });
  expect(await screen.findByRole('button', { name: 'Réapprovisionner' })).toBeTruthy();
  expect(screen.queryByRole('button', { name: 'Ajuster le stock' })).toBeNull();
});

test('a product that was not followed is from its first count on, also when nothing is left of it', async () => {
  const { id } = await createArticle({
    businessId: shop.businessId,
    createdByUserId: shop.userId,
    articleType: 'PRODUCT',
    name: 'Sucre',
    sellingPrice: 500,
  });
  articleId = id;
  openCard();
  await press('Ajuster le stock');
  type("Seuil d'alerte", '3');
  await press('Enregistrer le stock');
  await screen.findByText("Seuil d'alerte : 3");
  expect(await isArticleStockTracked(id)).toBe(true);
});
