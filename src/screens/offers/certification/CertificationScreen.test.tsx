/*
 * Runs the certification screen against a scripted service and an emptied database, with a new
 * shop and a saved session before each test. One test checks that a refusal does not wait for the
 * slow pull; the others check that active offers stay within reach whatever the status.
 */
import { screen } from '@testing-library/react-native';
import { saveSession } from '@/api/sessionStorage';
import type { Database } from '@/db/connection';
import { createOpportunity } from '@/services/offers/offers';
import { createShop, emptyDatabase, type Shop } from '../../../../tests/support/database';
import { openScreen, press } from '../../../../tests/support/screen';
import { NO_NEWS, type ScriptedReply, withScriptedServer } from '../../../../tests/support/scriptedServer';
import { CertificationScreen } from './CertificationScreen';

const server = withScriptedServer();
let db: Database;
let shop: Shop;
beforeEach(async () => {
  db = await emptyDatabase();
  shop = await createShop();
  await saveSession('token', '+22890112233');
});

const open = () => openScreen('Certification', CertificationScreen, { params: shop, session: shop });

test('a refusal is shown while the line still holds back its reason', async () => {
  // Replaced at once by the real resolve, since a promise runs its executor synchronously.
  let release = (_: ScriptedReply) => {};
  const pulled = new Promise<ScriptedReply>((resolve) => {
    release = resolve;
  });
  // The pull hangs until release is called, while other requests are answered with the refusal
  // straight away.
  server.answer = ({ path }) =>
    path.startsWith('/sync/pull') ? pulled : { body: { certificationStatus: 'REJECTED' } };
  open();
  await screen.findByText('Demande non retenue');
  // Written straight to the table because the pull itself brings no news; the reload after it has
  // to find the reason.
  await db.run(`UPDATE businesses SET certification_rejection_reason = 'Sans adresse'`);
  release(NO_NEWS);
  await screen.findByText('Sans adresse');
});

test.each(['NONE', 'PENDING', 'REJECTED', 'CERTIFIED'])(
  'what is published can be withdrawn while the shop is %s',
  async (certificationStatus) => {
    server.answer = ({ path }) => (path.startsWith('/sync/') ? NO_NEWS : { body: { certificationStatus } });
    await createOpportunity({
      businessId: shop.businessId,
      createdByUserId: shop.userId,
      type: 'EVENT',
      title: 'Foire',
      locationType: 'MY_BUSINESS',
      priceType: 'FREE',
      actionType: 'CONTACTER',
    });
    open();
    await press('Offres actives, 1');
    await screen.findByText(/^OpportunityHistory/);
  },
);
