/*
 * Tests the home screen against a real database and a scripted server: searching, the order of
 * articles, starting a sale, naming the business and choosing a first password. Each test gets an
 * emptied database and a new shop, then opens the screen with that shop as its session. Checks go
 * through what is shown and, where that is not enough, through the tables, the cached values and
 * the requests the server received.
 */
import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import { loadPendingPassword, saveSession } from '@/api/sessionStorage';
import type { Database } from '@/db/connection';
import { tellPulledRecords } from '@/db/pulledRecords';
import { getArticlesAhead } from '@/screens/sales/vente/firstArticles';
import type { Session } from '@/services/accounts/session';
import { createArticle, updateArticle } from '@/services/catalogue/articles';
import { getShown } from '@/ui/useCachedLoad';
import { createShop, emptyDatabase, type Shop } from '../../../../tests/support/database';
import { addSale } from '../../../../tests/support/sales';
import { openScreen, press, waitUntilGone } from '../../../../tests/support/screen';
import { withScriptedServer } from '../../../../tests/support/scriptedServer';
import { AccueilScreen } from './AccueilScreen';
import { headKey } from './head';

const server = withScriptedServer();

let db: Database;
let shop: Shop;
beforeEach(async () => {
  db = await emptyDatabase();
  shop = await createShop();
});

/**
 * Fields given here override those of the shop, which lets a test change the role alone.
 */
const openHome = (session: Partial<Session> = {}) =>
  openScreen('MainTabs', AccueilScreen, { session: { ...shop, ...session } });

async function addArticle(name: string) {
  return createArticle({
    businessId: shop.businessId,
    createdByUserId: shop.userId,
    articleType: 'PRODUCT',
    name,
    sellingPrice: 500,
  });
}

// The search text has a leading space and a small letter, so the test also covers trimming and
// case. Before typing, the unsold article must be absent, or finding it would prove nothing.
test('a search finds an article that was never sold, and its row starts a sale with it', async () => {
  await addArticle('Eau');
  await addArticle('Savon');
  openHome();
  const search = await screen.findByPlaceholderText('Chercher un produit ou un service');
  expect(screen.queryByText('Savon')).toBeNull();
  fireEvent.changeText(search, ' sa');
  await press('Savon, 500 F');
  expect(await screen.findByText(/^Vente .*"prefillArticle":\{.*"name":"Savon"/)).toBeTruthy();
  expect(screen.queryByText('Eau')).toBeNull();
});

// Follows the order over three visits, with sales added between the first and the second.
test('a sale changes the order of the articles only once the screen was left', async () => {
  const [water, soap] = [await addArticle('Eau'), await addArticle('Savon')];
  // Waits for a row with the expected price before reading the order, then leaves the screen,
  // since leaving is what lets a new order in.
  const visit = async (last: string | RegExp) => {
    const { unmount } = openHome();
    await screen.findByRole('button', { name: last });
    const order = screen.getAllByText(/^(Eau|Savon)$/).map((name) => name.props.children);
    unmount();
    return order;
  };
  // Water leads with 2 against 1. The next sale makes it 3 for soap against 2, yet the second
  // visit must still show the old order beside the new price; only the third shows soap first.
  await addSale(shop, [water, water, soap]);
  expect(await visit('Savon, 500 F')).toEqual(['Eau', 'Savon']);
  await addSale(shop, [soap, soap]);
  // The new price tells that the new figures are in.
  await updateArticle(soap.id, { sellingPrice: 600 }, shop.userId);
  expect(await visit('Savon, 600 F')).toEqual(['Eau', 'Savon']);
  expect(await visit('Savon, 600 F')).toEqual(['Savon', 'Eau']);
});

// The articles kept ahead for a sale must follow the stored prices and must go when the screen
// does.
test('a sale that opens from here has its articles at once, at the prices of this moment', async () => {
  await addArticle('Savon');
  const { unmount } = openHome();
  const price = () => getArticlesAhead(shop.businessId)?.articles?.[0]?.selling_price;
  await waitFor(() => expect(price()).toBe(500));

  await db.run('UPDATE articles SET selling_price = 600');
  act(tellPulledRecords);
  // Checked without waiting: the old price has to be gone at once, even before the new one is
  // read.
  expect(price()).not.toBe(500);
  await waitFor(() => expect(price()).toBe(600));

  unmount();
  expect(price()).toBeUndefined();
});

// The accountant still finds the article, so what is tested is the press, on the row and on the
// sell button.
test('who may not sell can start no sale', async () => {
  await addArticle('Savon');
  openHome({ role: 'ACCOUNTANT', isOwner: false });
  fireEvent.changeText(await screen.findByPlaceholderText(/^Chercher/), 'savon');
  await press('Savon, 500 F');
  await press('Vendre');
  expect(screen.queryByText(/^Vente/)).toBeNull();
});

// The trigger makes each insert into the sync queue fail, which breaks the save after the name was
// typed. The field must then still hold the text exactly as typed, spaces included.
test('a business without a name is asked for one; a failed save keeps what was typed', async () => {
  await db.run(`UPDATE businesses SET business_name = ''`);
  await db.exec(
    `CREATE TRIGGER full BEFORE INSERT ON sync_queue BEGIN SELECT RAISE(ABORT, 'Mémoire pleine'); END`,
  );
  openHome();
  const field = await screen.findByPlaceholderText('Nom du commerce');
  fireEvent.changeText(field, '  Chez Kossi ');
  await press('Continuer');
  expect(await screen.findByText('Mémoire pleine')).toBeTruthy();
  expect(field.props.value).toBe('  Chez Kossi ');

  await db.exec('DROP TRIGGER full');
  await press('Continuer');
  expect(await screen.findByRole('button', { name: 'Chez Kossi' })).toBeTruthy();
  // A single row shows that the failed attempt left nothing behind in the queue.
  expect(
    await db.all('SELECT entity_type, operation_type FROM sync_queue WHERE entity_type = ?', ['BUSINESS']),
  ).toEqual([{ entity_type: 'BUSINESS', operation_type: 'UPDATE' }]);
});

describe('the first password', () => {
  // The second text defaults to the first, so a test names it only when the two should differ.
  const choose = async (password: string, repeated = password) => {
    openHome();
    await press('Créer maintenant');
    fireEvent.changeText(await screen.findByPlaceholderText('Nouveau mot de passe'), password);
    fireEvent.changeText(screen.getByPlaceholderText('Confirmez le mot de passe'), repeated);
    await press('Confirmer');
  };

  test('is refused when it is weak or repeated differently', async () => {
    // Long enough, with letters and a digit, but without a special character.
    await choose('Abcde1');
    expect(await screen.findByText(/^Au moins 6 caractères.*et un caractère spécial$/)).toBeTruthy();
    // Only the first field changes. It now meets the rule, but the second still holds the earlier
    // text, so the refusal has another reason.
    fireEvent.changeText(screen.getByPlaceholderText('Nouveau mot de passe'), 'Abcd1@');
    await press('Confirmer');
    expect(await screen.findByText('Les mots de passe ne correspondent pas')).toBeTruthy();
    // Both refusals must come before anything is sent.
    expect(server.requests).toEqual([]);
  });

  test('is sent by who is signed in, and the card never comes back', async () => {
    await saveSession('token', '+22890112233');
    server.answer = () => ({ status: 503, body: { error: 'Service occupé.' } });
    // The trailing space is deliberate: the body checked below has none.
    await choose('Abcd1@ ');
    expect(await screen.findByText('Service occupé.')).toBeTruthy();
    server.answer = () => ({ body: { success: true } });
    await press('Confirmer');
    await waitUntilGone(() => screen.queryByText('Protégez votre commerce'));
    // The second request, since the first got the 503. The failure must leave the form usable for
    // another try.
    expect(server.requests[1]).toMatchObject({
      path: '/auth/set-password',
      body: { password: 'Abcd1@' },
    });
    expect(await db.first('SELECT password_hash FROM users')).toEqual({ password_hash: 'SET_LOCALLY' });
  });

  test('is put off for good: the screen opens without the question the next time', async () => {
    const { unmount } = openHome();
    fireEvent.press(await screen.findByRole('link', { name: 'Plus tard' }));
    const kept = () => getShown(`${shop.userId}:${headKey(shop.businessId)}`);
    // Leaving before the cached answer has changed would let the second opening start from the old
    // one.
    await waitFor(() => expect(kept()).toMatchObject({ wantsPassword: false }));
    unmount();
    openHome();
    // `getByRole` does not wait, so the button has to be there on the very first render, drawn
    // from the cached values.
    expect(screen.getByRole('button', { name: 'Vendre' })).toBeTruthy();
    expect(screen.queryByText('Protégez votre commerce')).toBeNull();
  });

  test('waits for the code of an account that the server does not know yet', async () => {
    // A session without a token stands for an account the server has not confirmed.
    await saveSession(null, '+22890112233');
    server.answer = () => ({ status: 429, body: { error: 'Trop de demandes.' } });
    await choose('Abcd1@');
    expect(await screen.findByText('Trop de demandes.')).toBeTruthy();
    // A refused request must not leave a password waiting; it is kept only once the request for a
    // code succeeds, as the last check shows.
    expect(await loadPendingPassword('+22890112233')).toBeNull();
    server.answer = () => ({ body: { success: true } });
    await press('Confirmer');
    expect(await screen.findByText('Otp {"phoneNumber":"+22890112233"}')).toBeTruthy();
    expect(await loadPendingPassword('+22890112233')).toBe('Abcd1@');
  });
});
