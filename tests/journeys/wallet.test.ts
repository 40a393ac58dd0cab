import type { ServiceDatabase } from '../../local-service/database';
import { accounts, balanceOf, giveMoney } from '../../local-service/wallet/ledger';
import { setOperator } from '../../local-service/wallet/operators';
import { unfitControls } from './support/controls';
import { addEmployee, addShop, openSignedIn, type ServerShop } from './support/employees';
import { PASSWORD } from './support/people';
import { press, pressTwice, read, type } from './support/screen';
import { loseNextReply, meetNextPost, openRoute, openService, type Phone, photograph } from './support/world';

const PIN = '482915';
const NUMBER = '01 97 00 00 00';
const OTHER_NUMBER = '01 96 00 00 00';

let db: ServiceDatabase;

beforeAll(async () => {
  db = (await openService()).db;
});

beforeEach(() => setOperator(db, 'SUCCESSFUL'));

/** Waits until all of it can be read without scrolling. */
async function readWhole({ page }: Phone, text: string | RegExp): Promise<void> {
  const shown = await page.getByText(text).last().elementHandle();
  await page.waitForFunction((element) => element!.getBoundingClientRect().bottom <= innerHeight, shown);
}

/** The service does what is posted next; of its reply only the beginning comes through. */
const cutNextReply = (phone: Phone, path: string) =>
  meetNextPost(phone, path, async (route) => {
    const response = await route.fetch();
    await route.fulfill({ response, body: (await response.text()).slice(0, 9) });
  });

async function typePin({ page }: Phone, pin: string): Promise<void> {
  for (const digit of pin) await page.getByRole('button', { name: digit, exact: true }).click();
}

// As short as phones get: what is under the pad for the code has to be seen there too.
const open = (person: Pick<ServerShop, 'identifier'>): Promise<Phone> =>
  openSignedIn(person, { viewport: { width: 360, height: 640 } });

/** What has moved, or is on its way, by kind. */
const payments = (userId: string, kind: string): number[] =>
  db
    .prepare<unknown[], number>(
      `SELECT amount FROM wallet_payments WHERE user_id = ? AND kind = ? AND status <> 'FAILED' ORDER BY rowid`,
    )
    .pluck()
    .all(userId, kind);

test('a first deposit is refused, then settled, once however often it is asked for', async () => {
  const shop = await addShop('Chez Awa');
  const phone = await open(shop);
  const { page } = phone;
  const fill = async () => {
    await openRoute(phone, 'Portefeuille', { userId: shop.ownerId });
    await press(phone, 'Ajouter');
    await type(phone, /^Montant à recevoir/, '10 000,50');
    await type(phone, 'Numéro Mobile Money', NUMBER);
  };

  setOperator(db, 'FAILED');
  await fill();
  await page.getByRole('button', { name: /^Payer 10.150 F/ }).waitFor();
  expect(await unfitControls(page)).toEqual([]);
  await press(phone, /^Payer/);
  await read(phone, "Le dépôt n'a pas abouti");
  await photograph(phone, 'wallet-deposit-refused');
  await press(phone, 'Retour au porte-monnaie');
  await read(phone, /Refusé/);

  setOperator(db, 'SUCCESSFUL');
  await fill();
  await loseNextReply(phone, '/wallet/deposit');
  await pressTwice(phone, /^Payer 10/);
  await read(phone, /^Connexion impossible/);
  await phone.restart();
  await fill();
  await cutNextReply(phone, '/wallet/deposit');
  await press(phone, /^Payer 10/);
  await read(phone, /^Connexion impossible/);
  await press(phone, /^Payer 10/);
  await read(phone, /^10.000.F ajoutés/);
  await photograph(phone, 'wallet-deposit-done');
  expect(payments(shop.ownerId, 'DEPOSIT')).toEqual([10_000]);
  await press(phone, 'Retour au porte-monnaie');
  await read(phone, /^\+10.000.F/);
});

test('a first withdrawal: a new code, a wrong one, a lost reply, another number, a forgotten code', async () => {
  const shop = await addShop('Chez Awa');
  giveMoney(db, accounts.wallet(shop.ownerId), 20_000);
  const phone = await open(shop);
  const { page } = phone;
  const fill = async (number: string) => {
    await openRoute(phone, 'RetirerArgent');
    await type(phone, /^Montant à recevoir/, '2000');
    await type(phone, 'Numéro Mobile Money', number);
  };
  await fill(NUMBER);
  await read(phone, /^Vous allez d’abord créer/);
  expect(await unfitControls(page)).toEqual([]);
  await press(phone, /^Retirer 2.000 F/);
  await read(phone, 'Créez votre code secret');
  (await openService()).fail({ path: '/wallet/pin/status', delayMs: 1500, times: 1 });
  await typePin(phone, PIN);
  await typePin(phone, PIN);
  await press(phone, /^Retirer 2.000 F/);
  await typePin(phone, '111222');
  await readWhole(phone, /^Code secret incorrect/);
  expect(await unfitControls(page)).toEqual([]);
  await photograph(phone, 'wallet-withdrawal-wrong-code');

  await loseNextReply(phone, '/wallet/withdraw');
  await typePin(phone, PIN);
  await read(phone, /^Connexion impossible/);
  expect(payments(shop.ownerId, 'WITHDRAWAL')).toEqual([2000]);

  await phone.restart();
  await fill(OTHER_NUMBER);
  await press(phone, /^Retirer 2.000 F/);
  await typePin(phone, PIN);
  await readWhole(phone, /ont déjà été retirés vers MTN 0197000000/);
  await photograph(phone, 'wallet-withdrawal-told');
  expect(payments(shop.ownerId, 'WITHDRAWAL')).toEqual([2000]);
  await cutNextReply(phone, '/wallet/withdraw');
  await typePin(phone, PIN);
  await read(phone, /^Connexion impossible/);
  await typePin(phone, PIN);
  await read(phone, /^2.000.F envoyés/);
  await photograph(phone, 'wallet-withdrawal-done');
  await press(phone, 'Retour au porte-monnaie');
  expect(payments(shop.ownerId, 'WITHDRAWAL')).toEqual([2000, 2000]);
  expect(balanceOf(db, accounts.wallet(shop.ownerId))).toBe(20_000 - 2 * 2030);

  await fill(NUMBER);
  await press(phone, /^Retirer 2.000 F/);
  await page.getByRole('link', { name: 'Code oublié ?' }).click();
  for (const password of ['Marche2025!', PASSWORD]) {
    await type(phone, 'Mot de passe', password);
    await press(phone, 'Continuer');
    await typePin(phone, '739104');
    await typePin(phone, '739104');
    if (password !== PASSWORD) await read(phone, 'Mot de passe incorrect.');
  }
  await read(phone, 'Saisissez votre code secret à 6 chiffres');
  await typePin(phone, '739104');
  await read(phone, /^Les retraits sont suspendus par précaution/);
  await photograph(phone, 'wallet-withdrawal-frozen');
  expect(payments(shop.ownerId, 'WITHDRAWAL')).toHaveLength(2);
  await openRoute(phone, 'Portefeuille', { userId: shop.ownerId });
  await read(phone, 'Retraits suspendus par précaution');
  await photograph(phone, 'wallet-frozen');
});

test('money goes to the business and out of it again, and its journal tells so', async () => {
  const shop = await addShop('Chez Awa');
  const { businessId, ownerId } = shop;
  giveMoney(db, accounts.wallet(ownerId), 15_000);
  const phone = await open(shop);
  const fill = async (amount: string) => {
    await openRoute(phone, 'VirementCommerce', { userId: ownerId });
    await read(phone, 'Vers : Chez Awa');
    await type(phone, /^Montant/, amount);
  };
  await fill('6000');
  await loseNextReply(phone, '/wallet/transfer-to-business');
  await pressTwice(phone, /^Virer 6/);
  await read(phone, /^Connexion impossible/);
  await phone.restart();
  await fill('6000');
  await press(phone, /^Virer 6/);
  await read(phone, /^6.000.F virés/);
  await photograph(phone, 'wallet-transferred');
  await press(phone, 'Retour au porte-monnaie');
  expect(payments(ownerId, 'TRANSFER')).toEqual([6000]);
  // The work is done, and nothing in the reply is needed.
  await fill('1000');
  await cutNextReply(phone, '/wallet/transfer-to-business');
  await press(phone, /^Virer 1/);
  await read(phone, /^1.000.F virés/);
  expect(balanceOf(db, accounts.business(businessId))).toBe(7000);

  setOperator(db, null);
  await openRoute(phone, 'BusinessBalance', { businessId });
  await read(phone, /^7.000.F$/);
  await press(phone, 'Retirer');
  await type(phone, /^Montant à recevoir/, '5000');
  await type(phone, 'Numéro Mobile Money', NUMBER);
  await press(phone, /^Retirer 5.000 F/);
  await typePin(phone, PIN);
  await typePin(phone, PIN);
  await press(phone, /^Retirer 5.000 F/);
  await loseNextReply(phone, '/wallet/business-withdraw');
  await typePin(phone, PIN);
  await read(phone, /^Connexion impossible/);
  await typePin(phone, PIN);
  await read(phone, /^5.000.F en route/);
  await photograph(phone, 'balance-withdrawn');
  await press(phone, 'Retour à mon solde');
  await read(phone, 'Reversement en cours');
  await read(phone, 'Virement de mon porte-monnaie');
  await read(phone, /^1.925.F$/);
  await photograph(phone, 'balance-journal');
  expect(payments(ownerId, 'WITHDRAWAL')).toEqual([5000]);
});

test('two phones of one person withdraw everything at the same moment: one is refused', async () => {
  const shop = await addShop('Chez Awa');
  giveMoney(db, accounts.wallet(shop.ownerId), 2030);
  const phones = await Promise.all([open(shop), open(shop)]);
  // The second phone is no longer a new one.
  db.exec('DELETE FROM wallet_freezes');
  for (const phone of phones) {
    await openRoute(phone, 'RetirerArgent');
    await type(phone, /^Montant à recevoir/, '2000');
    await type(phone, 'Numéro Mobile Money', NUMBER);
    await press(phone, /^Retirer 2.000 F/);
    const isFirst = phone === phones[0];
    if (isFirst) {
      await typePin(phone, PIN);
      await typePin(phone, PIN);
      await press(phone, /^Retirer 2.000 F/);
    }
  }
  const outcomes = await Promise.all(
    phones.map(async (phone) => {
      await typePin(phone, PIN);
      const outcome = phone.page.getByText(/^(2.000.F envoyés|Solde insuffisant.)$/);
      return (await outcome.innerText()).replace(/\s/g, ' ');
    }),
  );
  expect(outcomes.sort()).toEqual(['2 000 F envoyés', 'Solde insuffisant.']);
  expect(balanceOf(db, accounts.wallet(shop.ownerId))).toBe(0);
});

test.each<[string, string[], boolean, boolean]>([
  ['who may see nothing', [], false, false],
  ['who may see the balance', ['SOLDES_VOIR'], true, false],
  ['who holds the till', ['SOLDES_VOIR', 'TRESORERIE_GERER'], true, true],
])('an employee %s', async (_, permissions, seesBalance, mayWithdraw) => {
  const shop = await addShop('Chez Awa');
  giveMoney(db, accounts.business(shop.businessId), 7000);
  const phone = await open({ identifier: await addEmployee(shop, { role: 'CASHIER', permissions }) });
  await openRoute(phone, 'BusinessBalance', { businessId: shop.businessId });
  await read(phone, seesBalance ? /^7.000.F$/ : /accès/i);
  await phone.page.waitForTimeout(500);
  expect(await phone.page.getByRole('button', { name: 'Retirer', exact: true }).count()).toBe(
    mayWithdraw ? 1 : 0,
  );
  expect(await phone.page.getByText(/7.000.F/).count()).toBe(seesBalance ? 1 : 0);
});
