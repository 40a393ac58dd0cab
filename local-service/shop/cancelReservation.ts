/*
 * Cancels a booked service and works out how much of its deposit goes back. Every refusal thrown
 * here, including the one from refundFor, comes before changeOrder, so a refused cancellation
 * leaves the order and the calendar untouched. Then the slot is archived and, for a paid order,
 * settleDeposit gets the changed order and the amount.
 */
import type { ServiceDatabase } from '../database';
import { refuse } from '../refusals';
import { clockAhead, removeBookingSlot } from './calendar';
import { changeOrder, contractOf, type Order } from './orders';
import { findTillSale } from './paidAtTill';
import { settleDeposit } from './settlement';
import { listSpends } from './startupBudgets';

const HOUR_MS = 60 * 60_000;

/** Ends a reservation and gives the deposit back as its contract says; once, however often it is asked. */
export function cancelReservation(db: ServiceDatabase, order: Order, actor: 'CLIENT' | 'PROFESSIONAL'): void {
  if (order.request_status === 'ANNULEE') return;
  if (order.reservation_price === null || order.request_status === 'RENDU') {
    throw refuse(409, "Cette réservation ne peut plus s'annuler.");
  }
  if (findTillSale(db, order)) {
    throw refuse(409, "Cette réservation est encaissée. Annulez d'abord la vente.");
  }
  const isPaid = order.payment_status !== 'NON_PAYEE';
  const hoursLeft = hoursBefore(order, clockAhead(db, order.business_id));
  // Null means that nothing was paid; 0 is a paid deposit of which nothing returns, and that one
  // still goes on to settleDeposit.
  const refund = isPaid ? refundFor(db, order, actor, hoursLeft) : null;
  const cancelled = changeOrder(db, order, {
    request_status: 'ANNULEE',
    cancelled_at: new Date().toISOString(),
    cancelled_by: actor,
    refunded_amount: refund,
  });
  removeBookingSlot(db, order.id);
  if (refund === null) return;
  const trigger = actor === 'CLIENT' ? 'CLIENT_CANCEL' : 'BUSINESS_CANCEL';
  settleDeposit(db, cancelled, {
    trigger,
    refund,
    hoursLeft: hoursLeft === null ? undefined : Math.floor(hoursLeft),
  });
}

/** Until the appointment, which is at that time by the seller's clock; null for one without an hour. */
function hoursBefore(order: Order, ahead: number): number | null {
  const appointment = contractOf(order)?.terms?.appointment;
  if (!appointment) return null;
  // Read as universal time, then moved back by the lead of the seller's clock: 09:30 on a clock 60
  // minutes ahead is 08:30 UTC. Without a time the day counts from midnight.
  const start = Date.parse(`${appointment.date}T${appointment.time ?? '00:00'}:00Z`) - ahead;
  return (start - Date.now()) / HOUR_MS;
}

function refundFor(
  db: ServiceDatabase,
  order: Order,
  actor: 'CLIENT' | 'PROFESSIONAL',
  hoursLeft: number | null,
): number {
  const deposit = order.reservation_price ?? 0;
  const { active, availableAmount, spentAmount } = listSpends(db, order);
  if (active && actor === 'PROFESSIONAL' && spentAmount > 0) {
    throw refuse(409, "L'acompte a déjà servi : le commerce ne peut plus annuler.");
  }
  // What was bought for the service doesn't come back.
  if (active) return availableAmount;
  const contract = contractOf(order);
  // The exact hours count, not the rounded ones: with a delay of 24, 24.0 hours return everything
  // and 23.9 only the percentage.
  if (actor === 'PROFESSIONAL' || !contract || hoursLeft === null || hoursLeft >= contract.delayHours)
    return deposit;
  return Math.round(deposit * contract.refundPercentage) / 100;
}
