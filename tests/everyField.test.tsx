/*
 * Checks that what one person enters in a form reaches the other person through the local service.
 * Before each test, the service is seeded with a shop, its articles and two people. Each test then
 * plays one person's phone, fills in the form while collecting the typed strings, and submits it.
 * Most tests then sign in as the other person and look for those strings on screen, while the
 * complaint is read from the service's table and the quote from the printed page. Both people
 * share one local database, which is emptied at each change of phone, so a form's data must have
 * reached the service before that.
 */
import { act, cleanupAsync, fireEvent, screen, waitFor } from '@testing-library/react-native';
import { requestOtp, verifyOtp } from '@/api/auth';
import { getMyConversations } from '@/api/conversations';
import { clearReadCache } from '@/api/offlineCache';
import { getBoutiqueBySlug } from '@/api/shop';
import { putPhoneAt } from '@/platform/position.node';
import { printToPdf } from '@/platform/print';
import { completeLocalLogin } from '@/screens/accounts/signin/completeLogin';
import { ComplaintScreen } from '@/screens/network/complaint/ComplaintScreen';
import { InteractionDetailScreen } from '@/screens/network/interactionDetail/InteractionDetailScreen';
import { ShareLocationScreen } from '@/screens/network/shareLocation/ShareLocationScreen';
import { OpportunityDetailScreen } from '@/screens/offers/opportunityDetail/OpportunityDetailScreen';
import { OpportunityPreviewScreen } from '@/screens/offers/opportunityPreview/OpportunityPreviewScreen';
import { ReferenceAppointmentScreen } from '@/screens/offers/referenceAppointment/ReferenceAppointmentScreen';
import { ReferenceEventScreen } from '@/screens/offers/referenceEvent/ReferenceEventScreen';
import { ReferenceOpportunityScreen } from '@/screens/offers/referenceOpportunity/ReferenceOpportunityScreen';
import { ReferenceOtherScreen } from '@/screens/offers/referenceOther/ReferenceOtherScreen';
import { ReferencePromotionScreen } from '@/screens/offers/referencePromotion/ReferencePromotionScreen';
import { ReferenceSpecialSaleScreen } from '@/screens/offers/referenceSpecialSale/ReferenceSpecialSaleScreen';
import { QuoteDetailScreen } from '@/screens/quotes/quoteDetail/QuoteDetailScreen';
import { QuoteFormScreen } from '@/screens/quotes/quoteForm/QuoteFormScreen';
import { CommanderScreen } from '@/screens/shop/commander/CommanderScreen';
import { DemanderCheckoutScreen } from '@/screens/shop/demanderCheckout/DemanderCheckoutScreen';
import { LeaveReviewScreen } from '@/screens/shop/leaveReview/LeaveReviewScreen';
import { ReviewsManagementScreen } from '@/screens/shop/reviewsManagement/ReviewsManagementScreen';
import { formatWeekdayAndDate } from '@/services/dates';
import { httpTransport } from '@/sync/httpTransport';
import { pullForUser } from '@/sync/pull';
import { runSyncCycle } from '@/sync/pushPass';
import { setMember } from '../local-service/access';
import { findOrStartConversation } from '../local-service/network/conversations';
import { postMessage } from '../local-service/network/messages';
import { listRecords, saveRecord } from '../local-service/records';
import { findOrder, placeOrder } from '../local-service/shop/orders';
import { accounts, giveMoney } from '../local-service/wallet/ledger';
import { emptyDatabase } from './support/database';
import { openScreen, press } from './support/screen';
import { withService } from './support/service';
import { addBusiness, addPerson, type ServicePerson } from './support/servicePerson';

// Whoever fills in a form for somebody else fills in all of it here, also a field that is added one day. What they have
// typed and chosen must stand on the other person's phone, which knows nothing but what the service tells it.

jest.mock('@/platform/print', () => ({ printToPdf: jest.fn(async () => ({ uri: 'file:///paper.pdf' })) }));

const CODE = '123456';
const service = withService({ code: CODE });

/**
 * Set anew before each test and read by openCheckout and sellCake, which must name the same shop.
 */
let slug: string;
/**
 * Serves as both the shop's place and the phone's position, so an order's delivery coordinates can
 * be compared with it.
 */
const HERE = { latitude: 6.2, longitude: 1.1 };
const TOMORROW = formatWeekdayAndDate(Date.now() + 86_400_000, 'fr');
let awa: ServicePerson;
let kofi: ServicePerson;
let shop: string;
/**
 * The keys are the stored article types and the values the article names. Both are reused later:
 * the type selects the checkout, the name rebuilds the article's id.
 */
const articleOf = { PRODUCT: 'Gâteau', SERVICE: 'Coiffure' };

beforeEach(() => {
  awa = addPerson(service, 'Awa');
  kofi = addPerson(service, 'Kofi');
  const times = { created_at: new Date().toISOString(), updated_at: new Date().toISOString() };
  slug = `chez-${awa.userId}`;
  shop = addBusiness(service, awa, 'Chez Awa', {
    boutique_slug: slug,
    boutique_active: 1,
    status: 'ACTIVE',
    business_type: 'Commerce',
    default_currency: 'XOF',
    certification_status: 'CERTIFIED',
    ...HERE,
    ...times,
  });
  // The row is spread last, so its own values win over the common ones.
  const add = (type: 'ARTICLE' | 'ARTICLE_CUSTOM_FIELD', row: { id: string }) => {
    const made = { business_id: shop, status: 'ACTIVE', created_by_user_id: awa.userId, ...times };
    saveRecord(service.db, type, { ownerId: shop, row: { ...made, ...row } });
  };
  for (const [article_type, name] of Object.entries(articleOf)) {
    // sellCake builds this same id from the shop and the name, so the two must change together.
    const id = `${shop} ${name}`;
    const shown = { boutique_visible: 1, requires_gps: 1, selling_price: 5000, reservation_price: 1000 };
    // The cast lets the extra columns through, because TypeScript rejects unknown properties in an
    // object literal passed directly. The question below goes through a variable and needs none.
    add('ARTICLE', { id, name, article_type, ...shown } as { id: string });
    const question = { id: `${id} ?`, article_id: id, label: `Quelle taille de ${name} ?`, display_order: 0 };
    add('ARTICLE_CUSTOM_FIELD', question);
  }
  setMember(service.db, { businessId: shop, person: awa.userId, role: 'OWNER' });
  giveMoney(service.db, accounts.wallet(kofi.userId), 100_000);
  putPhoneAt({ outcome: 'found', point: HERE });
});

interface Person {
  userId: string;
  businessId: string;
}

/** Their own phone, as it is after the sign-in. */
async function takePhoneOf({ phoneNumber }: ServicePerson): Promise<Person> {
  // The old screen goes first, so that nothing still mounted reads or writes while the database is
  // emptied. Dropping the database and the read cache means that whatever the next screen shows
  // can't be left over from the previous person.
  await cleanupAsync();
  await emptyDatabase();
  await clearReadCache();
  await requestOtp(phoneNumber);
  const { token, ...reply } = await verifyOtp(phoneNumber, CODE);
  const { user, business } = await completeLocalLogin(phoneNumber, { ...reply, token: token! });
  const person = { userId: user.id, businessId: business.id };
  // Fills the emptied database with what the service holds for this person, before any screen is
  // opened.
  await pullForUser(person.businessId, person.userId);
  return person;
}

const PHONE = '90112233';

type Drawn = ReturnType<typeof screen.getByText>;

/**
 * Comparing the type with a name keeps the host element and passes over the component that wraps
 * it, so a field isn't counted twice. A field without an editable prop counts as editable. A
 * placeholder such as "Cherchez un article" marks a search and is left out.
 */
const findFields = (): Drawn[] =>
  screen.UNSAFE_root.findAll(
    ({ type, props }: Drawn) =>
      String(type) === 'TextInput' &&
      props.editable !== false &&
      !/^(Cherche[rz]|Rechercher) /.test(props.placeholder),
  );

/** Types something else into each field, the search apart. Returns all of it. */
async function typeEverywhere(): Promise<string[]> {
  await waitFor(() => expect(findFields().length).toBeGreaterThan(0));
  // The position makes the values differ: a text field at index 0 gets "Dit a.", a numeric one at
  // index 1 gets "222". The phone test comes first because "phone-pad" also ends in "pad". The
  // alphabet holds thirteen letters, so from index 13 on a text field would get "Dit ." without a
  // letter.
  return findFields().map((field, index) => {
    const keys = String(field.props.keyboardType);
    const text = keys.startsWith('phone')
      ? PHONE
      : /pad$|^numeric$/.test(keys)
        ? String(111 * (index + 1))
        : `Dit ${'abcdefghijklm'.charAt(index)}.`;
    fireEvent.changeText(field, text);
    return text;
  });
}

async function pressAll(name: string): Promise<void> {
  // The buttons are collected once and pressed one after the other, each in its own act, so that
  // one press is rendered before the next.
  for (const button of await screen.findAllByRole('button', { name })) {
    await act(async () => void fireEvent.press(button));
  }
}

/** A day of the next month, as the form shows it once it is chosen. */
async function chooseDay(field: string | RegExp): Promise<void> {
  // A day of next month lies in the future whatever today is, and every month has a 17th. The
  // space in the pattern keeps it to the number 17 itself. Callers then look for "17" in the
  // result.
  await press(field);
  await press('Mois suivant');
  await press(/^17 /);
}

type Node = ReturnType<typeof screen.toJSON> | string;
/**
 * Flattens the rendered tree to one string. Null gives an empty string, and siblings are joined
 * with a space.
 */
const textOf = (node: Node): string => {
  if (!node || typeof node === 'string') return node ?? '';
  return Array.isArray(node) ? node.map(textOf).join(' ') : (node.children ?? []).map(textOf).join(' ');
};

/** Amounts and phone numbers are written in groups. */
const bare = (text: string): string => text.replace(/\s/g, '');

const expectAll = (said: string[], read = () => textOf(screen.toJSON())) =>
  waitFor(() => {
    // Both sides lose their whitespace, so "90112233" is found in "90 11 22 33", and "3 × Gâteau"
    // is found even when its parts are drawn in separate elements. The text is read again on each
    // retry.
    const text = bare(read());
    // Comparing the missing values with an empty list makes a failure name exactly what didn't
    // arrive.
    expect(said.filter((value) => !text.includes(bare(value)))).toEqual([]);
  });

/** Opens what Kofi buys in the shop, as its visitors see it. */
async function openCheckout(type: keyof typeof articleOf): Promise<void> {
  const session = await takePhoneOf(kofi);
  const { data } = await getBoutiqueBySlug(slug);
  // The quantity of 3 is what the order tests later look for as "3 × Gâteau" or "3 × Coiffure".
  const lines = data!.articles
    .filter((article) => article.article_type === type)
    .map((article) => ({ article, quantity: 3 }));
  const seller = { businessId: shop, businessName: 'Chez Awa', certificationStatus: null };
  if (type === 'PRODUCT') {
    openScreen('Commander', CommanderScreen, { params: { ...seller, cartLines: lines }, session });
  } else {
    openScreen('DemanderCheckout', DemanderCheckoutScreen, {
      params: { ...seller, serviceLines: lines },
      session,
    });
  }
  // Matches only once a figure stands after the word, so the test goes on after the balance has
  // loaded.
  await screen.findByText(/Solde \d/);
  await press('Demain');
  // The phone answers with the point given to putPhoneAt, which the order row must carry in the
  // end.
  await press(/^Indiquer ma position/);
  await press('OK');
}

/** What the shop reads of it, on Awa's phone. */
async function openTalk(): Promise<void> {
  const awasPhone = await takePhoneOf(awa);
  const { data } = await getMyConversations(shop);
  const { interactionId } = data!.items[0]!;
  openScreen('InteractionDetail', InteractionDetailScreen, {
    params: { ...awasPhone, interactionId },
    session: awasPhone,
  });
}

// Each row gives the article type, the button that submits, and the choices expected on Awa's
// phone besides the typed text. The constant assertion keeps the types as literals, which
// openCheckout requires.
test.each([
  ['an order', 'PRODUCT', 'Valider ma commande', [TOMORROW, '3 × Gâteau']],
  ['an order that is paid at once', 'PRODUCT', /^Payer · /, [TOMORROW, '3 × Gâteau']],
  ['a request', 'SERVICE', 'Envoyer ma demande', [TOMORROW, '10:30', '3 × Coiffure']],
  ['a booking', 'SERVICE', /^Réserver — /, [TOMORROW, '10:30', '3 × Coiffure']],
] as const)('%s', async (_, type, button, chosen) => {
  await openCheckout(type);
  if (type === 'SERVICE') await press('10:30');
  if (button === 'Valider ma commande') await press('Paiement à la livraison', 'radio');
  const said = await typeEverywhere();
  // String() allows the same check on a plain label and on a regular expression.
  if (String(button).includes('Réserver')) {
    // The checkbox may still be disabled after typing, and pressing it then would have no effect.
    await waitFor(() => expect(screen.getByRole('checkbox')).toBeEnabled());
    await press(/^J'accepte/, 'checkbox');
  }
  await press(button);
  // openTalk unmounts the screen and empties the phone, so the test first waits for what follows
  // the submission.
  await screen.findByRole('button', { name: 'Confirmer' });
  await openTalk();
  await expectAll([...said, ...chosen, ...(type === 'PRODUCT' ? [kofi.phoneNumber] : [])]);
  // The coordinates are compared as numbers in the service's own row.
  const [order] = service.db.prepare('SELECT * FROM orders WHERE buyer_id = ?').all(kofi.userId);
  expect(order).toMatchObject({ delivery_latitude: HERE.latitude, delivery_longitude: HERE.longitude });
});

/** Awa's shop has sold Kofi a cake, and they talk about it. */
function sellCake() {
  const articleId = `${shop} ${articleOf.PRODUCT}`;
  const sale = { id: `${shop} sale`, business_id: shop, created_by_user_id: awa.userId };
  saveRecord(service.db, 'SALE', { ownerId: shop, row: sale });
  // The review request and the order are both posted in this one conversation, whose id the tests
  // use as the interaction.
  const conversation = findOrStartConversation(service.db, { from: kofi.userId, to: shop });
  const review = {
    businessName: 'Chez Awa',
    boutiqueSlug: slug,
    saleId: sale.id,
    employeeName: 'Awa',
    lines: [{ articleId, articleName: articleOf.PRODUCT }],
  };
  postMessage(service.db, conversation, { senderId: shop, content: 'Merci !', review });
  const orderLines = [{ articleId, quantity: 1, unitPrice: 5000 }];
  const posted = { senderId: kofi.userId, content: '1 gâteau', orderLines };
  // placing the order yields its message, and the order itself is then looked up by that message's
  // id.
  const { id: messageId } = placeOrder(service.db, conversation, posted);
  return { review, interactionId: conversation.id, order: findOrder(service.db, 'message_id', messageId)! };
}

test('a review', async () => {
  const { review } = sellCake();
  const session = await takePhoneOf(kofi);
  openScreen('LeaveReview', LeaveReviewScreen, { params: review, session });
  const tags = ['Accueil', 'Qualité', 'Ponctualité', 'Prix juste', 'Propreté'];
  // The four stars come back as "4,0" on Awa's side, with a decimal comma.
  for (const name of [...tags, '4']) await pressAll(name);
  const said = await typeEverywhere();
  await pressAll('Confirmer');
  // The review names a shop, an employee and one article, and three thanks are awaited before the
  // phone changes hands.
  await waitFor(() => expect(screen.getAllByText('Merci pour votre avis !')).toHaveLength(3));
  const awasPhone = await takePhoneOf(awa);
  openScreen('ReviewsManagement', ReviewsManagementScreen, { params: awasPhone, session: awasPhone });
  await expectAll([...said, ...tags, '4,0']);
});

test('a complaint', async () => {
  const { order } = sellCake();
  const session = await takePhoneOf(kofi);
  const about = { businessId: shop, sourceType: 'ORDER', sourceEntityId: order.id } as const;
  openScreen('Complaint', ComplaintScreen, {
    params: { ...about, plaintiffIdentityId: kofi.userId },
    session,
  });
  await press('Choisissez un motif');
  await press('Problème de livraison');
  const said = await typeEverywhere();
  await press('Envoyer le signalement');
  await press('OK');
  // Who looks at it works for the service.
  const filed = service.db.prepare('SELECT * FROM complaints WHERE order_id = ?').get(order.id);
  // The stored row holds a code for the chosen reason, not its label, so the code is expected
  // here. The row is searched as JSON instead of the screen.
  await expectAll([...said, 'PROBLEME_LIVRAISON', kofi.userId, shop], () => JSON.stringify(filed));
});

test('a place', async () => {
  const { interactionId } = sellCake();
  const session = await takePhoneOf(kofi);
  const params = { interactionId, myIdentityId: kofi.userId };
  openScreen('ShareLocation', ShareLocationScreen, { params, session });
  const map = await screen.findByTestId('map');
  // This point differs from the phone's own 6.2 and 1.1, so finding 6.25 and 1.15 shows that the
  // pressed place was sent.
  fireEvent(map, 'press', { latitude: 6.25, longitude: 1.15 });
  await press('Envoyer cette position');
  // Awa's phone may only be opened once the message is at the service, because opening it empties
  // Kofi's.
  await waitFor(() =>
    expect(
      service.db
        .prepare('SELECT 1 FROM messages WHERE location IS NOT NULL AND sender_id = ?')
        .get(kofi.userId),
    ).toBeTruthy(),
  );
  await openTalk();
  await press('Itinéraire');
  await expectAll(['Livraison', '6.25', '1.15']);
});

/** Publishes the offer that Awa's form has led to the preview of, and opens it as Kofi finds it. */
async function publishAndFind(session: Person): Promise<void> {
  // The next screen appears here as text, its name followed by its parameters as JSON. Everything
  // from the first brace on is parsed and used to open the real screen.
  const preview = String((await screen.findByText(/^OpportunityPreview/)).props.children);
  await cleanupAsync();
  openScreen('OpportunityPreview', OpportunityPreviewScreen, {
    params: JSON.parse(preview.slice(preview.indexOf('{'))),
    session,
  });
  await press('Référencer');
  await press('OK');
  await screen.findByText(/^OpportunityTypeSelect/);
  // Sends the offer from the phone's database to the service. It has to come before takePhoneOf,
  // which empties that database.
  await runSyncCycle(httpTransport);
  const [offer] = listRecords(service.db, 'OPPORTUNITY', shop);
  const kofisPhone = await takePhoneOf(kofi);
  openScreen('OpportunityDetail', OpportunityDetailScreen, {
    params: { opportunityId: offer!.id, userId: kofisPhone.userId },
    session: kofisPhone,
  });
}

test.each([
  ['an event', 'ReferenceEvent', ReferenceEventScreen, ['Un autre lieu', 'Payante']],
  ['an appointment', 'ReferenceAppointment', ReferenceAppointmentScreen, [/^Coiffure/]],
  ['an opportunity', 'ReferenceOpportunity', ReferenceOpportunityScreen, []],
  ['another offer', 'ReferenceOther', ReferenceOtherScreen, ['Prix']],
] as const)('%s', async (_, name, Form, choices) => {
  const session = await takePhoneOf(awa);
  openScreen(name, Form, { params: session, session });
  // The choices are made before typing, so that any field they bring up is filled in as well.
  for (const choice of choices) await press(choice);
  const said = await typeEverywhere();
  await chooseDay(/^Début|^Choisir une date/);
  await press(/Référencer/);
  await publishAndFind(session);
  await expectAll([...said, '17']);
});

test.each([
  ['a promotion', 'ReferencePromotion', ReferencePromotionScreen, [], ['Nouveau prix']],
  ['a special sale', 'ReferenceSpecialSale', ReferenceSpecialSaleScreen, ['Déstockage'], []],
] as const)('%s', async (_, name, Form, reasons, kinds) => {
  const session = await takePhoneOf(awa);
  openScreen(name, Form, { params: session, session });
  for (const reason of reasons) await press(reason);
  await press('+ Ajouter un article');
  await press(/^Gâteau/);
  for (const choice of [...kinds, 'Quantité']) await press(choice);
  // Typing happens twice: first the terms of the article, then, once it is on the list, the fields
  // of the offer itself. Both sets must reach Kofi.
  const terms = await typeEverywhere();
  await press('Ajouter à la liste');
  const said = await typeEverywhere();
  await chooseDay('Choisir une date');
  await press(/Référencer/);
  await publishAndFind(session);
  await expectAll([...terms, ...said, ...reasons, '17', 'Gâteau']);
});

test('a quote', async () => {
  const session = await takePhoneOf(awa);
  openScreen('QuoteForm', QuoteFormScreen, { params: session, session });
  // typeEverywhere skips search fields, so this one is filled by hand. Typing "gateau" without its
  // accent must still find "Gâteau".
  fireEvent.changeText(await screen.findByPlaceholderText(/^Cherchez un article/), 'gateau');
  await press(/^Gâteau/);
  await chooseDay('Aucune limite');
  const said = await typeEverywhere();
  await press('Créer le devis');
  const opened = String((await screen.findByText(/^QuoteDetail/)).props.children);
  await cleanupAsync();
  openScreen('QuoteDetail', QuoteDetailScreen, {
    params: JSON.parse(opened.slice(opened.indexOf('{'))),
    session,
  });
  await press('Envoyer');
  const print = jest.mocked(printToPdf);
  await waitFor(() => expect(print).toHaveBeenCalled());
  // The customer gets it on paper, which hides most of their number.
  const shown = [...said.filter((text) => text !== PHONE), PHONE.slice(-2), 'Gâteau', 'au 17'];
  // Tags and entities become spaces, so that only the page's readable text is searched. The full
  // phone number is taken out of the expected values and replaced by its last two digits, "33".
  await expectAll(shown, () => print.mock.lastCall![0].replace(/<[^>]*>|&[^;]+;/g, ' '));
});
