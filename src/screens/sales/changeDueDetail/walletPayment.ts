import type { ApiResult } from '@/api/client';
import { isUnanswered, payOnce } from '@/api/idempotency';
import { type ChangePaidIntoWallet, payChangeDueWallet } from '@/api/sales';
import { exchange } from '@/sync/exchange';

interface Payer {
  businessId: string;
  userId: string;
  changeDueId: string;
}

/** By change due, what is on its way: the payment, then the exchange that tells this phone of it. */
const underWay = new Map<string, Promise<void>>();

const paymentOf = ({ changeDueId }: Payer) => ({ purpose: 'change-due', subject: changeDueId });

/** Pays change into the customer's wallet. Whatever the answer, `settled` ends when the phone has heard what came of it. */
export async function payIntoWallet(
  payer: Payer,
  amount: number,
): Promise<{ reply: ApiResult<ChangePaidIntoWallet>; settled: Promise<void> }> {
  const { changeDueId, businessId, userId } = payer;
  const paid = payOnce(paymentOf(payer), (key) => payChangeDueWallet(changeDueId, amount, key));
  const settled = paid
    .then(
      () => exchange(businessId, userId),
      () => {},
    )
    .finally(() => {
      if (underWay.get(changeDueId) === settled) underWay.delete(changeDueId);
    });
  underWay.set(changeDueId, settled);
  return { reply: await paid, settled };
}

/**
 * Waits until the phone has heard of a payment that was begun on a screen since closed, or before a restart: the money
 * may have gone out. Returns whether there was one.
 */
export async function settleEarlierPayment(payer: Payer): Promise<boolean> {
  const earlier = underWay.get(payer.changeDueId);
  await earlier;
  const isOpen = await isUnanswered(paymentOf(payer));
  if (isOpen) await exchange(payer.businessId, payer.userId);
  return isOpen || earlier !== undefined;
}
