import type { ApiResult } from '@/api/client';
import { isUnanswered, payOnce } from '@/api/idempotency';
import { CONNECTION_FAILED } from '@/api/replies';
import { type ChangePaidIntoWallet, payChangeDueWallet } from '@/api/sales';
import { deleteItem, readItem, writeItem } from '@/platform/storage';
import { exchange } from './exchange';
import { getLastPullTime } from './lastPull';

// The service pays change into a wallet and writes it down; this phone hears of it with its next pull. Until then its
// records still show the change as owed, and somebody would hand it over in cash as well.

interface Payer {
  businessId: string;
  userId: string;
  changeDueId: string;
}

/** By change due, what is on its way: the payment, then the exchange that tells this phone of it. */
const underWay = new Map<string, Promise<void>>();

const paymentOf = ({ changeDueId }: Payer) => ({ purpose: 'change-due', subject: changeDueId });

/** Keeps the time of the last pull before the payment, from its first press until a later pull. */
const placeOf = ({ changeDueId }: Payer): string => `sorimo_change_sent_${changeDueId}`;

const lastPull = async ({ businessId }: Payer): Promise<string> => (await getLastPullTime(businessId)) ?? '';

/** Whether this phone has pulled since the payment. */
async function hasHeard(payer: Payer): Promise<boolean> {
  const before = await readItem(placeOf(payer));
  if (before === null) return true;
  if (['', before].includes(await lastPull(payer))) return false;
  await deleteItem(placeOf(payer));
  return true;
}

/** Whatever the answer, `settled` ends when the phone has asked what came of the payment. */
export async function payIntoWallet(
  payer: Payer,
  amount: number,
): Promise<{ reply: ApiResult<ChangePaidIntoWallet>; settled: Promise<void> }> {
  const { changeDueId } = payer;
  const paid = payOnce(paymentOf(payer), async (key) => {
    await writeItem(placeOf(payer), await lastPull(payer));
    return payChangeDueWallet(changeDueId, amount, key);
  });
  const settled = settle(payer, paid)
    .catch(() => {})
    .finally(() => {
      if (underWay.get(changeDueId) === settled) underWay.delete(changeDueId);
    });
  underWay.set(changeDueId, settled);
  return { reply: await paid, settled };
}

async function settle(payer: Payer, paid: Promise<ApiResult>): Promise<void> {
  const { success } = await paid;
  const isRefused = !success && !(await isUnanswered(paymentOf(payer)));
  if (isRefused) await deleteItem(placeOf(payer));
  await exchange(payer.businessId, payer.userId);
  await hasHeard(payer);
}

/**
 * Lets this phone hear of an earlier payment, also one from a closed screen or before a restart. Throws when the money
 * has gone out and the records can't be brought up to date.
 */
export async function hearOfEarlierPayment(payer: Payer): Promise<void> {
  await underWay.get(payer.changeDueId);
  if (await hasHeard(payer)) return;
  await exchange(payer.businessId, payer.userId);
  if ((await hasHeard(payer)) || (await isUnanswered(paymentOf(payer)))) return;
  throw new Error(CONNECTION_FAILED);
}
