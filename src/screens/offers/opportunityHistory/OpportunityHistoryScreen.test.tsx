/*
 * Tests the history screen against a real database that holds one paid event of 500. They cover a
 * correction that must not overwrite a concurrent change, a failed write whose message has to
 * vanish later, and a withdrawal that must reach the server. The screen is driven through its
 * French labels, and results are checked on screen, in the table or in the requests the scripted
 * server received.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import { saveSession } from '@/api/sessionStorage';
import type { Database } from '@/db/connection';
import { createOpportunity } from '@/services/offers/offers';
import { httpTransport } from '@/sync/httpTransport';
import { sendWhatIsWritten } from '@/sync/written';
import { createShop, emptyDatabase, type Shop } from '../../../../tests/support/database';
import { openScreen, press } from '../../../../tests/support/screen';
import { withScriptedServer } from '../../../../tests/support/scriptedServer';
import { OpportunityHistoryScreen } from './OpportunityHistoryScreen';

const server = withScriptedServer();
let db: Database;
let shop: Shop;
beforeEach(async () => {
  db = await emptyDatabase();
  shop = await createShop();
  await createOpportunity({
    businessId: shop.businessId,
    createdByUserId: shop.userId,
    type: 'EVENT',
    title: 'Foire',
    locationType: 'MY_BUSINESS',
    priceType: 'PAID',
    priceAmount: 500,
    actionType: 'CONTACTER',
  });
});

const open = () =>
  openScreen('OpportunityHistory', OpportunityHistoryScreen, { params: shop, session: shop });
/**
 * Needs no WHERE clause, since the setup creates a single opportunity for each test.
 */
const offer = () => db.first('SELECT title, price_amount, status FROM opportunities');

test('a corrected title leaves the price that a colleague has changed meanwhile', async () => {
  open();
  await press('Modifier');
  // Written behind the open form, which still shows 500. If saving sent the untouched price as
  // well, the 750 expected below would be overwritten.
  await db.run('UPDATE opportunities SET price_amount = 750');
  fireEvent.changeText(screen.getByLabelText('Titre'), 'Grande foire');
  await press('Enregistrer');
  await screen.findByText('Grande foire');
  expect(await offer()).toEqual({ title: 'Grande foire', price_amount: 750, status: 'ACTIVE' });

  await press('Modifier');
  fireEvent.changeText(screen.getByLabelText('Prix'), '12 500');
  await press('Enregistrer');
  // The pattern uses \s because the formatted amount may hold a non-breaking space where a plain
  // one was typed.
  await screen.findByText(/^12\s500\sF$/);
});

test('a correction that fails keeps what was typed and says why; what failed once is forgotten', async () => {
  open();
  await press('Modifier');
  fireEvent.changeText(screen.getByLabelText('Titre'), 'Grande foire');
  // The trigger makes any update of the table abort, so the failure comes from the database itself
  // and passes through the same path as a real one.
  await db.exec(
    `CREATE TRIGGER full BEFORE UPDATE ON opportunities BEGIN SELECT RAISE(ABORT, 'Mémoire pleine'); END`,
  );
  await press('Enregistrer');
  await screen.findByText(/Mémoire pleine/);
  expect(screen.getByLabelText('Titre').props.value).toBe('Grande foire');

  await press('Retour');
  await press('Abandonner');
  await screen.findByText('Foire');
  expect(screen.queryByText(/Mémoire pleine/)).toBeNull();
  await db.exec('DROP TRIGGER full');
  await press('Supprimer');
  await screen.findByText('Supprimer ce référencement ?');
  // The card and the dialog both have a button of this name; the dialog's comes last in the tree.
  fireEvent.press(screen.getAllByRole('button', { name: 'Supprimer' }).at(-1)!);
  await waitFor(async () => expect(await offer()).toMatchObject({ status: 'CANCELLED' }));
});

test('a withdrawn offer leaves the phone at once: until then it sells', async () => {
  sendWhatIsWritten(httpTransport);
  await saveSession('token', '+22890112233');
  open();
  await press('Supprimer');
  await screen.findByText('Supprimer ce référencement ?');
  fireEvent.press(screen.getAllByRole('button', { name: 'Supprimer' }).at(-1)!);
  const withdrawn = { entityType: 'OPPORTUNITY', payload: expect.objectContaining({ status: 'CANCELLED' }) };
  // Sending runs apart from the press, so the check is repeated until the request has arrived.
  await waitFor(() =>
    expect(server.requests.map(({ body }) => body)).toContainEqual(expect.objectContaining(withdrawn)),
  );
});
