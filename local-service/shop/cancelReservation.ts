import type { ServiceDatabase } from '../database';
import { refuse } from '../refusals';
import { accounts, giveMoney } from '../wallet/ledger';
import { changeOrder, contractOf, type Order } from './orders';
import { listSpends } from './startupBudgets';

const HOUR_MS = 60 * 60_000;

/** Ends a reservation and gives the deposit back as its contract says; once, however often it is asked. */
export function cancelReservation(db: ServiceDatabase, order: Order, actor: 'CLIENT' | 'PROFESSIONAL'): void {
  if (order.request_status === 'ANNULEE') return;
  if (order.reservation_price === null || order.request_status === 'RENDU') {
    throw refuse(409, "Cette réservation ne peut plus s'annuler.");
  }
  const refund = order.payment_status === 'NON_PAYEE' ? null : refundFor(db, order, actor);
  changeOrder(db, order, {
    request_status: 'ANNULEE',
    cancelled_at: new Date().toISOString(),
    cancelled_by: actor,
    refunded_amount: refund,
  });
  if (refund) giveMoney(db, accounts.wallet(order.buyer_id), refund);
}

function refundFor(db: ServiceDatabase, order: Order, actor: 'CLIENT' | 'PROFESSIONAL'): number {
  const deposit = order.reservation_price ?? 0;
  const { active, availableAmount, spentAmount } = listSpends(db, order);
  if (active && actor === 'PROFESSIONAL' && spentAmount > 0) {
    throw refuse(409, "L'acompte a déjà servi : le commerce ne peut plus annuler.");
  }
  if (active) return availableAmount;
  const contract = contractOf(order);
  const appointment = contract?.terms?.appointment;
  if (actor === 'PROFESSIONAL' || !contract || !appointment) return deposit;
  const hoursLeft =
    (Date.parse(`${appointment.date}T${appointment.time ?? '00:00'}:00Z`) - Date.now()) / HOUR_MS;
  return hoursLeft > contract.delayHours ? deposit : Math.round(deposit * contract.refundPercentage) / 100;
}
