import type { ApiResult } from '@/api/client';
import { type Asked, askOnce, findAsked, forget, isOnItsWay, UNTIL_ANSWERED } from '@/api/once';
import { CONNECTION_FAILED } from '@/api/replies';
import { type ChangePaidIntoWallet, payChangeDueWallet } from '@/api/sales';
import { getDatabase } from '@/db/connection';
import type { ChangeDueRow } from '@/db/rows';
import { exchange } from './exchange';

// The service pays change into a wallet and writes it down; this phone hears of it with its next pull. Until then its
// records still show the change as owed, and somebody would hand it over in cash as well.

interface Payer {
  businessId: string;
  userId: string;
  changeDueId: string;
}

/** What the phone knew when the payment first left: a return that its records show since then is that payment. */
interface Before {
  /** Of each attempt: nobody knows which one has arrived. */
  amounts: number[];
  /** The ids of what had been returned. */
  returns: string[];
}

interface Unheard {
  key: string;
  amount: number;
  isPaid: boolean;
}

/** By change due, what is on its way now: the payment, then the exchange that tells this phone of it. */
const underWay = new Map<string, Promise<void>>();
/** The attempts of which a pull that began after them knew nothing. Their keys stay: they may still arrive. */
const notArrived = new Set<string>();

const placeOf = ({ changeDueId }: Payer) => ({
  purpose: 'change-due',
  subject: changeDueId,
  lastsMs: UNTIL_ANSWERED,
});

async function findPayment(payer: Payer): Promise<Asked<unknown, { pull: Before }> | null> {
  const asked = await findAsked<unknown, { pull: Before }>(placeOf(payer));
  if (!asked || asked.left) return asked;
  // Older versions noted neither how much was sent nor what had been returned: it was at most what is still owed.
  const db = await getDatabase();
  const due = await db.first<ChangeDueRow>('SELECT * FROM change_dues WHERE id = ?', [payer.changeDueId]);
  const returns = (await listReturns(payer)).map(({ id }) => id);
  return { ...asked, left: { pull: { amounts: [due?.remaining_due ?? 0], returns } } };
}

async function listReturns({ changeDueId }: Payer): Promise<{ id: string; amount: number }[]> {
  const db = await getDatabase();
  return db.all('SELECT id, amount FROM change_returns WHERE change_due_id = ?', [changeDueId]);
}

/** Whatever the answer, `settled` ends when the phone has asked what came of the payment. */
export async function payIntoWallet(
  payer: Payer,
  amount: number,
): Promise<{ reply: ApiResult<ChangePaidIntoWallet>; settled: Promise<void> }> {
  const { changeDueId } = payer;
  const paid = pay(payer, amount);
  const settled = paid
    .then(() => hear(payer))
    .then(
      () => {},
      () => {},
    )
    .finally(() => {
      if (underWay.get(changeDueId) === settled) underWay.delete(changeDueId);
    });
  underWay.set(changeDueId, settled);
  return { reply: await paid, settled };
}

async function pay(payer: Payer, amount: number): Promise<ApiResult<ChangePaidIntoWallet>> {
  const known = await findPayment(payer);
  const sent = known?.state === 'sent' ? known.left?.pull : undefined;
  const before: Before = {
    amounts: [...(sent?.amounts ?? []), amount],
    returns: sent?.returns ?? (await listReturns(payer)).map(({ id }) => id),
  };
  const wish = { ...placeOf(payer), left: { pull: before }, needsReply: true };
  return askOnce(wish, (key) => payChangeDueWallet(payer.changeDueId, amount, key));
}

/** The payment of which this phone's records don't tell yet. */
async function findUnheard(payer: Payer): Promise<Unheard | null> {
  const asked = await findPayment(payer);
  if (!asked?.left || (asked.state === 'sent' && !isOnItsWay(asked))) return null;
  const { amounts, returns } = asked.left.pull;
  const since = (await listReturns(payer)).filter(({ id }) => !returns.includes(id));
  if (since.some(({ amount }) => amounts.includes(amount))) {
    await forget(asked);
    return null;
  }
  if (notArrived.has(asked.key + asked.sentAt)) return null;
  return { key: asked.key + asked.sentAt, amount: amounts.at(-1)!, isPaid: asked.state !== 'sent' };
}

/**
 * Brings the records up to date. Only a pull that begins now can say that the payment has not arrived: one that was on
 * its way when the money left knows nothing of it, though it ends later.
 */
async function hear(payer: Payer): Promise<Unheard | null> {
  const isUpToDate = await exchange(payer.businessId, payer.userId);
  const unheard = await findUnheard(payer);
  if (!unheard || !isUpToDate) return unheard;
  if (unheard.isPaid) await forget(placeOf(payer));
  else notArrived.add(unheard.key);
  return null;
}

/** Whether nobody should be paid before the phone has heard of an earlier payment. */
export const isPaymentUnheard = async (payer: Payer): Promise<boolean> =>
  underWay.has(payer.changeDueId) || (await findUnheard(payer)) !== null;

/** Throws when it has gone out for certain: whoever paid it in cash as well would pay twice. */
function amountOf(unheard: Unheard | null): number | null {
  if (unheard?.isPaid) throw new Error(CONNECTION_FAILED);
  return unheard ? unheard.amount : null;
}

/**
 * Lets this phone hear of an earlier payment, also one from a closed screen or before a restart. Resolves to the amount
 * that may have gone out, while nobody can say whether it has. Throws when it has, and the records can't be brought up
 * to date. On a line that stalls this takes minutes.
 */
export async function hearOfEarlierPayment(payer: Payer): Promise<number | null> {
  await underWay.get(payer.changeDueId);
  return amountOf((await findUnheard(payer)) && (await hear(payer)));
}

/** The same as far as the phone knows it now, for whoever can't wait any longer. */
export const findUnheardAmount = async (payer: Payer): Promise<number | null> =>
  amountOf(await findUnheard(payer));
