import type { ServiceDatabase } from '../../../local-service/database';
import type { Area, Deed } from '../area';
import type { Records } from '../serverRecords';

const PIN = '482915';
export const NUMBER = '0197000000';

/** No two people ever mean the same amount: one that has moved twice was paid twice. */
let lastAmount = 1000;
export const newAmount = () => ++lastAmount;

/** Amounts of which somebody was told that they have not moved. */
const refused = new Set<number>();

/** Presses the button again when no answer comes, as somebody does who wants to know. */
export async function pressTwice(
  amount: number,
  press: () => Promise<{ success: boolean; errorCode?: string }>,
): Promise<void> {
  let reply = await press();
  if (!reply.success && !reply.errorCode) reply = await press();
  // Who is signed out is refused before the service looks at what was asked, and perhaps done, before.
  if (reply.errorCode && reply.errorCode !== 'NOT_SIGNED_IN') refused.add(amount);
}

const addMoney: Deed = async ({ app }) => {
  const amount = newAmount();
  await pressTwice(amount, () =>
    app.askOnce(
      { purpose: 'deposit', subject: String(amount), needsReply: true, lastsMs: app.HOUR_MS },
      (key) => app.startDeposit(amount, NUMBER, 'MTN', key),
    ),
  );
};

const withdraw: Deed = async ({ app, userId, businessId }, random) => {
  await app.setPin(PIN);
  const amount = newAmount();
  const ofBusiness = random.chance(0.5);
  const payment = {
    purpose: 'withdrawal',
    subject: ofBusiness ? businessId : userId,
    goesOnAfter: app.PIN_REFUSALS,
    needsReply: true,
    lastsMs: app.UNTIL_ANSWERED,
  };
  await pressTwice(amount, () =>
    app.askOnce<object, unknown, unknown>(payment, (key) =>
      ofBusiness
        ? app.businessWithdraw(businessId, amount, NUMBER, 'MTN', PIN, key)
        : app.startWithdrawal(amount, NUMBER, 'MTN', PIN, key),
    ),
  );
};

const fillTheShop: Deed = async ({ app, businessId }) => {
  const amount = newAmount();
  await pressTwice(amount, () =>
    app.askOnce({ purpose: 'transfer', subject: `${businessId}_${amount}`, lastsMs: app.HOUR_MS }, (key) =>
      app.transferToBusiness(businessId, amount, key),
    ),
  );
};

function findFaults(_: Records, db: ServiceDatabase): string[] {
  const moved = db
    .prepare<[], number>(`SELECT amount FROM wallet_payments WHERE status <> 'FAILED'`)
    .pluck()
    .all();
  const nevertheless = moved
    .filter((amount) => refused.has(amount))
    .map((amount) => `${amount} was refused, and has moved`);
  const sum = db.prepare<[], number>('SELECT sum(hundredths) FROM entries').pluck().get();
  const unbalanced = sum === 0 ? [] : [`all entries together are ${sum}`];
  const twice = db
    .prepare<[], string>(
      `SELECT kind || ' of ' || amount || ' was made ' || count(*) || ' times' FROM wallet_payments
       WHERE status <> 'FAILED' GROUP BY kind, amount HAVING count(*) > 1`,
    )
    .pluck()
    .all();
  const empty = db
    .prepare<[], string>(
      `SELECT account || ' is below zero' FROM entries WHERE account NOT LIKE '%outside'
       GROUP BY account HAVING sum(hundredths) < 0`,
    )
    .pluck()
    .all();
  return [...twice, ...nevertheless, ...unbalanced, ...empty];
}

export const wallet: Area = {
  findFaults,
  deeds: {
    'add money to the wallet': [3, addMoney],
    'withdraw money': [4, withdraw],
    'send money to the shop': [2, fillTheShop],
  },
};
