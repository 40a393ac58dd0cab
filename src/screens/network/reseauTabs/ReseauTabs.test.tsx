/*
 * Renders the tab screen and drives it through what a user sees and presses, with each network
 * reply scripted. `beforeEach` builds a new shop, session and phone position and refills
 * `replies`, which `server.answer` reads at request time. A test therefore changes an entry of
 * `replies` before the step that asks for it, or replaces `server.answer` to delay or cut all
 * replies. Most waiting is done by the `findBy…` queries, so an assertion that something is absent
 * must follow one that waits.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import type { SearchCandidate } from '@/api/discovery';
import { clearReadCache } from '@/api/offlineCache';
import { dismissReseauGuide, isReseauGuideDismissed, saveSession } from '@/api/sessionStorage';
import { putPhoneAt } from '@/platform/position.node';
import { createShop, emptyDatabase, type Shop } from '../../../../tests/support/database';
import { openScreen, press, waitUntilGone } from '../../../../tests/support/screen';
import { type ScriptedReply, withScriptedServer } from '../../../../tests/support/scriptedServer';
import { ReseauTabs } from './ReseauTabs';

const server = withScriptedServer();
let shop: Shop;
/**
 * Keyed by the exact path with its query, so another order of parameters would miss its entry. A
 * value may be null, which stands for a line without any reply.
 */
let replies: Record<string, ScriptedReply>;

/**
 * The figures are texts here although the type has numbers, hence the cast: '2.345' has to appear
 * as 2.3 and '4.25' as 4.3. The name doubles as id, so two calls with one name make the same
 * business.
 */
const business = (businessName: string, changes: object = {}) =>
  ({
    businessId: businessName,
    businessName,
    boutiqueSlug: null,
    distanceKm: '2.345',
    averageRating: '4.25',
    reviewCount: 2,
    reasons: ['Tout près', 'Ouvert'],
    ...changes,
  }) as unknown as SearchCandidate;

/**
 * `more` is spread last, so it can replace the empty `alternatives` as well as add fields such as
 * `didYouMean`.
 */
const found = (recommendation: SearchCandidate | null, more: object = {}) => ({
  body: { results: [{ need: 'riz', result: { recommendation, alternatives: [], ...more } }] },
});

const marked = (name: string) => ({
  body: {
    businesses: [{ id: name, business_name: name, logo_uri: null, boutique_slug: name }],
    articles: [],
  },
});

const offer = {
  id: 'fair',
  type: 'EVENT',
  title: 'Foire des vivres',
  price_type: 'FREE',
  action_type: 'CONTACTER',
  distance_km: '3.14',
  business_name: 'Grossiste',
};

// The shop must come after the database is emptied, and its user closes the guide beforehand so
// that it doesn't cover the tabs. The point 6.2, 1.16 is repeated in the discover path below:
// change one and the other has to follow.
beforeEach(async () => {
  await emptyDatabase();
  await clearReadCache();
  shop = await createShop();
  await saveSession('token', '+22890112233');
  await dismissReseauGuide(shop.userId);
  putPhoneAt({ outcome: 'found', point: { latitude: 6.2, longitude: 1.16 } });
  replies = {
    [`/favorites?ownerId=${shop.userId}&ownerType=USER`]: marked('Chez Afi'),
    [`/favorites?ownerId=${shop.businessId}&ownerType=BUSINESS`]: marked('Grossiste'),
    '/opportunities/discover?lat=6.2&lng=1.16': { body: { opportunities: [offer] } },
  };
  // Asks with `in` rather than for a truthy value, since a null entry is a scripted dead line. A
  // path without an entry is answered with status 500.
  server.answer = ({ path }) => (path in replies ? replies[path]! : { status: 500, body: {} });
});

const open = () => openScreen('ReseauTabs', ReseauTabs, { session: shop });
/**
 * Returns once the need is submitted, not when the answer is there; callers wait for the text they
 * expect.
 */
const search = async (need: string) => {
  const field = await screen.findByPlaceholderText(/^Un plombier/);
  fireEvent.changeText(field, need);
  fireEvent(field, 'submitEditing');
};

// Afi has no slug and so no link to a shop page, while Koffi has one and opens it. Koffi also
// lacks distance and rating, which must not keep him from being listed.
test('who fits a need is shown with what is known of them, whatever form the figures have', async () => {
  replies['/search'] = found(business('Afi', { stockQuantity: 5, isOpenNow: null }), {
    alternatives: [business('Koffi', { distanceKm: null, averageRating: null, boutiqueSlug: 'koffi' })],
  });
  open();
  await search('riz');
  await screen.findByText('2.3 km · ★ 4.3 (2)');
  screen.getByText('Tout près et ouvert.');
  screen.getByText('Plus que 5 en stock');
  expect(screen.queryByText('Voir ce commerce')).toBeNull();
  await press("Voir d'autres options", 'link');
  await press('Koffi');
  await screen.findByText('Boutique {"slug":"koffi"}');
});

test('without anybody to show, the way out fits the reason', async () => {
  // Closed and without a sector, Afi fails both filters pressed below. Once they are removed he is
  // back at once, from the answer already held.
  replies['/search'] = found(business('Afi', { isOpenNow: false }));
  open();
  await search('riz');
  await press('Ouvert maintenant');
  await press('Services');
  await screen.findByText('Rien ne correspond à ces filtres.');
  await press('Retirer les filtres', 'link');
  screen.getByText('Afi');

  replies['/search'] = found(null, { didYouMean: 'du riz' });
  await search('riz');
  await press('Vouliez-vous dire "du riz" ?', 'link');
  expect(screen.getByPlaceholderText(/^Un plombier/).props.value).toBe('du riz');
});

// A refusal shows the server's own words, a reply cut off in the middle the general text, and a
// null reply the connection text.
test.each([
  ['a refusal', { status: 403, body: { error: 'Refusé.' } }, 'Refusé.'],
  ['half a reply', { body: '{"results": [' }, 'La recherche a échoué. Réessayez.'],
  ['a dead line', null, /^Connexion impossible/],
])('a search that ends in %s says so, over the favourites', async (_, reply, text) => {
  replies['/search'] = reply;
  open();
  // The favourites have to be there before the search fails; otherwise the last line wouldn't show
  // that they outlast it.
  await screen.findByText('Chez Afi');
  await search('riz');
  await screen.findByText(text);
  screen.getByText('Chez Afi');
});

// The first three are replies that `completeReply` can fill up to an empty result. The last two
// make it throw, as a text has no `map` and null can't be destructured, so they count as a failed
// search.
test.each([
  ['a need without its result', { results: [{ need: 'sel' }] }, /^Rien trouvé/],
  [
    'a result without its lists',
    { results: [{ need: 'sel', result: { alternatives: null } }] },
    /^Rien trouvé/,
  ],
  ['a shop that is none', { results: [{ need: 'sel', result: { recommendation: {} } }] }, /^Rien trouvé/],
  ['a list that is none', { results: 'sel' }, 'La recherche a échoué. Réessayez.'],
  ['a need that is none', { results: [null] }, 'La recherche a échoué. Réessayez.'],
])('after %s, no shop of the last need stands under the new one', async (_, body, text) => {
  replies['/search'] = found(business('Afi Riz'));
  open();
  await search('riz');
  // Without this wait the final check would pass even if the first shop had never been shown.
  await screen.findByText('Afi Riz');
  replies['/search'] = { body };
  await search('sel');
  await screen.findByText(text);
  expect(screen.queryByText('Afi Riz')).toBeNull();
});

test('a shop without a place of its own searches from where the phone is', async () => {
  replies['/search'] = found(business('Afi Riz'));
  open();
  await press("Changer d'identité");
  await press('Chez Awa');
  await search('riz');
  await screen.findByText('Afi Riz');
  // The path of the search has no query; the place travels in the body.
  const asked = server.requests.find(({ path }) => path === '/search');
  expect(asked?.body).toMatchObject({ latitude: 6.2, longitude: 1.16 });
});

// The personal favourites are held back until the identity has changed, so their answer arrives
// last and must not replace those of the business.
test('the favourites are those of the active identity, also when the other answer comes later', async () => {
  let answerLate = () => {};
  const late = new Promise<void>((resolve) => {
    answerLate = resolve;
  });
  // Kept so that the replacement below only delays the reply and still takes it from `replies`.
  const { answer } = server;
  server.answer = async (request) => {
    if (request.path.endsWith('USER')) await late;
    return answer(request);
  };
  open();
  await press("Changer d'identité");
  await press('Chez Awa');
  await screen.findByText('Grossiste');
  answerLate();
  await waitFor(() => expect(server.requests.length).toBeGreaterThan(1));
  // Nothing on the screen tells that the late answer was dropped, so it gets 50 ms to do harm
  // before the check.
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(screen.queryByText('Chez Afi')).toBeNull();
  await press('Retour');
  await screen.findByText('MainTabs {"screen":"Accueil"}');
});

test('the guide shows until it has been closed once', async () => {
  // Another user id than the one whose guide `beforeEach` has closed, so the guide appears.
  const kofi = { ...shop, userId: 'kofi' };
  openScreen('ReseauTabs', ReseauTabs, { session: kofi });
  await screen.findByText('Bienvenue sur le Réseau SORIMO');
  await press('Suivant');
  // `fireEvent` climbs from the text to the nearest handler for `requestClose`, the event of the
  // system's back button on a modal. The dismissal is stored asynchronously and therefore polled.
  fireEvent(screen.getByText("Dites simplement ce qu'il vous faut"), 'requestClose');
  await waitFor(async () => expect(await isReseauGuideDismissed('kofi')).toBe(true));
  expect(screen.queryByText('Suivant')).toBeNull();
});

test('the guide leaves with its screen', async () => {
  openScreen('ReseauTabs', ReseauTabs, { session: { ...shop, userId: 'yawa' } });
  await screen.findByText('Bienvenue sur le Réseau SORIMO');
  await press('Retour');
  // Counts hidden elements too, so a guide that is still mounted but out of sight doesn't pass as
  // gone.
  const evenHidden = { includeHiddenElements: true };
  await waitUntilGone(() => screen.queryByText('Bienvenue sur le Réseau SORIMO', evenHidden));
});

// The first visit loads the offers. The second has neither position nor line, so what it lists can
// only come from what the first one kept.
test('offers stay when the next load fails, and for a phone that starts without a line elsewhere', async () => {
  const first = open();
  await press('Découverte');
  await screen.findByText('à 3.1 km');
  first.unmount();
  putPhoneAt({ outcome: 'missing' });
  server.answer = () => null;
  open();
  await press('Découverte');
  await press(/^Foire des vivres/);
  await screen.findByText(`OpportunityDetail {"opportunityId":"fair","userId":"${shop.userId}"}`);
});
