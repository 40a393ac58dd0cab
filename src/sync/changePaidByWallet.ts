import type { ApiResult } from '@/api/client';
import { askOnce, findAsked, forget, UNTIL_ANSWERED } from '@/api/once';
import { CONNECTION_FAILED } from '@/api/replies';
import { type ChangePaidIntoWallet, payChangeDueWallet } from '@/api/sales';
import { getDatabase } from '@/db/connection';
import { exchange } from './exchange';
import { getLastPullTime } from './lastPull';

// The service pays change into a wallet and writes it down; this phone hears of it with its next pull. Until then its
// records still show the change as owed, and somebody would hand it over in cash as well.

interface Payer {
  businessId: string;
  userId: string;
  changeDueId: string;
}

/** What the phone knew when the payment left: a later pull tells what came of it. */
interface Before {
  amount: number;
  pulledAt: string;
  /** The ids of what had been returned. */
  returns: string[];
}

/** By change due, what is on its way now: the payment, then the exchange that tells this phone of it. */
const underWay = new Map<string, Promise<void>>();

const placeOf = ({ changeDueId }: Payer) => ({ purpose: 'change-due', subject: changeDueId });

const lastPull = async ({ businessId }: Payer): Promise<string> => (await getLastPullTime(businessId)) ?? '';

async function listReturns({ changeDueId }: Payer, amount: number): Promise<string[]> {
  const db = await getDatabase();
  const rows = await db.all<{ id: string }>(
    'SELECT id FROM change_returns WHERE change_due_id = ? AND amount = ?',
    [changeDueId, amount],
  );
  return rows.map(({ id }) => id);
}

/** Whatever the answer, `settled` ends when the phone has asked what came of the payment. */
export async function payIntoWallet(
  payer: Payer,
  amount: number,
): Promise<{ reply: ApiResult<ChangePaidIntoWallet>; settled: Promise<void> }> {
  const { changeDueId } = payer;
  const paid = pay(payer, amount);
  const settled = paid
    .then(() => exchange(payer.businessId, payer.userId))
    .then(() => findUnheard(payer))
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
  const known = await findAsked<unknown, { pull: Before }>(placeOf(payer));
  // Whatever is typed now, an unanswered payment goes once more as it was.
  const sent = known?.state === 'sent' ? known.left?.pull : undefined;
  const returns = sent?.returns ?? (await listReturns(payer, amount));
  const before = { amount: sent?.amount ?? amount, returns, pulledAt: await lastPull(payer) };
  const wish = { ...placeOf(payer), left: { pull: before }, needsReply: true, lastsMs: UNTIL_ANSWERED };
  return askOnce(wish, (key) => payChangeDueWallet(payer.changeDueId, amount, key));
}

/** The payment of which this phone's records don't tell yet. */
async function findUnheard(payer: Payer): Promise<{ amount: number; isPaid: boolean } | null> {
  const asked = await findAsked<unknown, { pull: Before }>(placeOf(payer));
  if (!asked?.left) return null;
  const { amount, pulledAt, returns } = asked.left.pull;
  const isPaid = asked.state !== 'sent';
  if (['', pulledAt].includes(await lastPull(payer))) return { amount, isPaid };
  const hasArrived = (await listReturns(payer, amount)).some((id) => !returns.includes(id));
  // One that has not arrived keeps its key: it may still, and the next press means the same.
  if (isPaid || hasArrived) await forget(asked);
  return null;
}

/**
 * Lets this phone hear of an earlier payment, also one from a closed screen or before a restart. Resolves to the amount
 * that may have gone out, while nobody can say whether it has. Throws when it has, and the records can't be brought up
 * to date.
 */
export async function hearOfEarlierPayment(payer: Payer): Promise<number | null> {
  await underWay.get(payer.changeDueId);
  if (!(await findUnheard(payer))) return null;
  await exchange(payer.businessId, payer.userId);
  const unheard = await findUnheard(payer);
  if (unheard?.isPaid) throw new Error(CONNECTION_FAILED);
  return unheard ? unheard.amount : null;
}
