import type { checkBusinessAvailability } from '@/api/conversations';
import type { ServiceDatabase } from '../database';
import { findIdentity } from '../network/identities';
import type { Paths } from '../paths';
import { findRecord } from '../records';
import { refuse } from '../refusals';
import { addBookingSlot, blockedHours, type Hours } from './calendar';
import type { Order } from './orders';

const minutesOf = (time: string): number => {
  const [hours, minutes] = time.split(':').map(Number) as [number, number];
  return 60 * hours + minutes;
};

const timeOf = (minutes: number): string =>
  [Math.floor(minutes / 60), minutes % 60].map((part) => String(part).padStart(2, '0')).join(':');

export const endOf = (start: string, durationMinutes: number): string =>
  timeOf(Math.min(24 * 60, minutesOf(start) + durationMinutes));

/** Paid bookings are promised, whatever stands in the calendar. The hour of an accepted request is kept there alone. */
function occupiedHours(db: ServiceDatabase, businessId: string, day: string): Hours[] {
  return db
    .prepare<string[], Order>(
      `SELECT * FROM orders WHERE business_id = ? AND requested_date = ? AND requested_time IS NOT NULL
         AND request_status IN ('DEMANDE', 'ACCEPTEE', 'EN_COURS') AND payment_status != 'NON_PAYEE'`,
    )
    .all(businessId, day)
    .map(({ requested_time: start, duration_minutes: duration }) => ({
      start: start!,
      end: endOf(start!, duration ?? 30),
    }));
}

/** Whether a service of that length still fits in; it may begin when something else ends. */
export function isFree(db: ServiceDatabase, businessId: string, day: string, slot: Hours): boolean {
  const taken = [...blockedHours(db, businessId, day), ...occupiedHours(db, businessId, day)];
  const [start, end] = [minutesOf(slot.start), minutesOf(slot.end)];
  return !taken.some((hours) => start < minutesOf(hours.end) && minutesOf(hours.start) < end);
}

/** A paid booking or an accepted request enters the seller's calendar, where the seller can remove an unpaid one. */
export function keepHour(db: ServiceDatabase, order: Order): void {
  const { requested_date: day, requested_time: start } = order;
  if (!day || !start) return;
  addBookingSlot(db, {
    orderId: order.id,
    businessId: order.business_id,
    day,
    start,
    end: endOf(start, order.duration_minutes ?? 30),
    isPaid: order.payment_status !== 'NON_PAYEE',
    title: findIdentity(db, order.buyer_id)?.name ?? 'Réservation',
  });
}

export function addAvailabilityPaths({ signedIn }: Paths, db: ServiceDatabase): void {
  signedIn.get<typeof checkBusinessAvailability>(
    '/network/businesses/:id/availability',
    ({ param, query }) => {
      if (!findRecord(db, 'BUSINESS', param('id'))) throw refuse(404, 'Commerce introuvable.');
      return {
        blockedRanges: blockedHours(db, param('id'), query('date')),
        occupiedRanges: occupiedHours(db, param('id'), query('date')),
      };
    },
  );
}
