import * as admin from '@/api/admin';
import { newIdempotencyKey } from '@/api/once';
import { withService } from '../../../tests/support/service';
import { addPerson, type ServicePerson } from '../../../tests/support/servicePerson';
import { createToken, findAccount } from '../../accounts/accounts';
import { atMoment } from '../../demo/otherTime';
import { DEMO_OWNER } from '../../demo/people';
import { addDemoShop } from '../../demo/shop';
import { changeRecord } from '../../records';
import { seeded } from '../../seededRandom';
import { setOperator } from '../../wallet/operators';
import { workOut } from './circulation';
import * as funds from './funds';

const administrator = { username: 'chef', password: 'Kpalime-Lome-2026', pin: '271828' };
const service = withService({ administrator });

const ROUND = { businessCount: 7, commissionRate: 0.001, hopCount: 10, currency: 'XOF' };

async function openSimulator(): Promise<void> {
  const { data } = await admin.adminLogin(administrator.username, administrator.password);
  admin.setAdminToken(data!.token!);
  await admin.verifySimulatorPin(administrator.pin);
}

const PASSWORD = 'Secret1!';

function addFounder(name: string): ServicePerson {
  const founder = addPerson(service, name);
  confirmNumber(founder.userId);
  return founder;
}

const confirmNumber = (userId: string) =>
  changeRecord(service.db, 'USER', userId, { payout_phone_number: '0197000000', payout_network: 'MTN' });

const deposit = (userId: string, amount: number) => admin.depositReal(userId, amount, newIdempotencyKey());
const withdraw = (userId: string, amount?: number, key = newIdempotencyKey()) =>
  admin.withdrawReferralSimulation(userId, amount, key);
const available = async (userId: string) =>
  (await admin.getReferralSimulationSummary(userId)).data!.accruedBalance;

beforeEach(async () => {
  setOperator(service.db, 'SUCCESSFUL');
  await openSimulator();
});

const SEEN_BY_OWNER = [
  ...['/wallet/overview', '/wallet/history?filter=all', '/me/coffre-history', '/me/referral-balance'],
  ...['/me/royaume/overview', '/me/royaume/members', '/me/network-purchases', '/me/pedigree', '/me/profile'],
];

test('1,000 deposits, runs and withdrawals, many at once: what comes out was put in, and nobody else notices', async () => {
  const { db } = service;
  await addDemoShop(db);
  const owner = findAccount(db, 'pseudo', DEMO_OWNER.pseudo)!.user_id;
  confirmNumber(owner);
  const token = createToken(db, { userId: owner, byCode: false });
  const everythingElse = async () => ({
    entries: db.prepare(`SELECT * FROM entries WHERE account NOT LIKE 'simulated:%'`).all(),
    seen: await Promise.all(
      SEEN_BY_OWNER.map(async (path) => {
        const reply = await fetch(service.address + path, { headers: { Authorization: `Bearer ${token}` } });
        expect(reply.ok).toBe(true);
        return reply.json();
      }),
    ),
  });
  setOperator(db, 'SUCCESSFUL');
  const before = await everythingElse();

  const founders = [owner, addFounder('Efua').userId, addFounder('Kossi').userId];
  const held = new Map(founders.map((id) => [id, 0]));
  const random = seeded(40);
  let done = 0;
  /** What it changes of the money that the founder holds there. */
  async function doSomething(founder: string): Promise<number> {
    done++;
    const amount = 1 + random.upTo(5000);
    const what = random.upTo(20);
    if (what < 7) return (await deposit(founder, amount)).success ? amount : 0;
    if (what < 14) {
      const { data } = await withdraw(founder, random.chance(0.2) ? undefined : amount);
      return -(data?.withdrawnAmount ?? 0);
    }
    const hopCount = random.pick([1, 10, 10_000_000])!;
    if (what < 18) await admin.runReferralSimulation({ ...ROUND, founderIdentityId: founder, hopCount });
    else if (what < 19) await admin.startContinuousCirculation(founder, hopCount);
    else await admin.stopContinuousCirculation();
    return 0;
  }
  while (done < 1000) {
    const isPaid = random.chance(0.8);
    setOperator(db, isPaid ? 'SUCCESSFUL' : 'FAILED');
    const atOnce = Array.from({ length: 1 + random.upTo(6) }, async () => {
      const founder = random.pick(founders)!;
      const change = await doSomething(founder);
      if (isPaid) held.set(founder, held.get(founder)! + change);
    });
    await Promise.all(atOnce);
    for (const [founder, amount] of held) expect(await available(founder)).toBe(amount);
  }

  expect(Math.max(...held.values())).toBeGreaterThan(0);
  expect(db.prepare('SELECT sum(hundredths) FROM entries').pluck().get()).toBe(0);
  expect(await everythingElse()).toEqual(before);
}, 300_000);

test('a withdrawal is paid once for one key, never above what is there, and to the own number alone', async () => {
  const { userId } = addFounder('Ama');
  await deposit(userId, 9000);
  const key = newIdempotencyKey();
  expect(await withdraw(userId, 2000, key)).toMatchObject({ data: { withdrawnAmount: 2000 } });
  expect(await withdraw(userId, 2000, key)).toMatchObject({ data: { withdrawnAmount: 2000 } });
  expect(await withdraw(userId, 3000, key)).toMatchObject({ errorCode: 'ALREADY_PAID' });
  for (const amount of [7001, -5, 0.5, null as unknown as number]) {
    expect(await withdraw(userId, amount)).toMatchObject({ success: false });
  }
  const both = await Promise.all([withdraw(userId), withdraw(userId)]);
  expect(both.map(({ data, errorCode }) => data?.withdrawnAmount ?? errorCode)).toEqual([
    7000,
    'BALANCE_TOO_LOW',
  ]);
  const paid = service.db.prepare('SELECT DISTINCT destination FROM wallet_payments WHERE user_id = ?');
  expect(paid.pluck().all(userId)).toEqual(['MTN 0197000000']);

  const nobody = addPerson(service, 'Without a number').userId;
  expect(await deposit(nobody, 100)).toMatchObject({ errorCode: 'NUMBER_MISSING' });
});

test('after a change of the number, or of what protects the account, nothing comes out for a day', async () => {
  const confirm = (founder: ServicePerson, phoneNumber: string) =>
    founder.ask('PATCH', '/me/payout-info', { phoneNumber, network: 'MTN', password: PASSWORD });
  const changes: [what: string, change: (founder: ServicePerson) => Promise<unknown>][] = [
    ['payout number', (founder) => confirm(founder, '0196000000')],
    ['code', (founder) => founder.ask('POST', '/wallet/pin/reset', { password: PASSWORD, newPin: '482915' })],
  ];
  for (const [what, change] of changes) {
    const founder = addPerson(service, what);
    await founder.ask('POST', '/auth/set-password', { password: PASSWORD });
    // The first number, and the same one again, are no change.
    await confirm(founder, '0197000000');
    await confirm(founder, '01 97 00 00 00');
    await deposit(founder.userId, 3000);
    expect(await withdraw(founder.userId, 1000)).toMatchObject({ success: true });
    await change(founder);
    expect([what, await withdraw(founder.userId)]).toMatchObject([what, { errorCode: 'FROZEN' }]);
    expect(await available(founder.userId)).toBe(2000);
    const aDayLater = new Date(Date.now() + 24 * 60 * 60_000 + 1);
    const asked = { founderId: founder.userId, amount: undefined, key: null };
    expect(atMoment(aDayLater, () => funds.withdraw(service.db, asked))).toEqual({ withdrawnAmount: 2000 });
  }
});

test.each([
  [10, 0.001],
  [3, 0.5],
  [4, 0],
  [2, 1],
])('%d passes at %d come to what walking each of them gives', (hopCount, commissionRate) => {
  let [left, volume] = [1000, 0];
  for (let pass = 0; pass < hopCount; pass++) {
    volume += left;
    left -= left * commissionRate;
  }
  const workedOut = workOut(1000, { ...ROUND, hopCount, commissionRate });
  expect(workedOut.volume).toBeCloseTo(volume, 2);
  expect(workedOut.commission).toBeCloseTo(1000 - left, 2);
});

test('ten million passes write no more than ten', async () => {
  const { userId } = addFounder('Yao');
  await deposit(userId, 1_000_000);
  const count = service.db.prepare<[], number>('SELECT count(*) FROM entries').pluck();
  const written = async (hopCount: number) => {
    const before = count.get()!;
    const run = await admin.runReferralSimulation({ ...ROUND, founderIdentityId: userId, hopCount });
    expect(run).toMatchObject({ data: { totalCycles: hopCount } });
    return count.get()! - before;
  };
  expect(await written(10_000_000)).toBeLessThanOrEqual(await written(10));
});
