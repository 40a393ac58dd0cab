import type { getBusinessCalendarEventsLive } from '@/api/calendar';
import { idFor } from '@/db/ids';
import { isMoment } from '@/services/dates';
import { openBusiness } from '../access';
import type { ServiceDatabase } from '../database';
import type { Paths } from '../paths';
import { changeRecord, findRecord, listRecords, type RowOf, saveRecord } from '../records';
import { refuse } from '../refusals';

/** From one clock time to another: "09:30" to "24:00". */
export interface Hours {
  start: string;
  end: string;
}

/** Of what is wished or booked: `2026-03-05` and `09:30`, or nothing. */
export function checkDayAndHour(day: unknown, hour: unknown): void {
  const isDay = /^\d{4}-\d\d-\d\d$/.test(String(day)) && isMoment(String(day));
  if (day != null && !isDay) throw refuse(400, 'Jour illisible.');
  if (hour != null && !/^([01]\d|2[0-3]):[0-5]\d$/.test(String(hour))) throw refuse(400, 'Heure illisible.');
}

const listSlots = (
  db: ServiceDatabase,
  businessId: string,
  day: string,
): RowOf<'BUSINESS_CALENDAR_EVENT'>[] =>
  listRecords(db, 'BUSINESS_CALENDAR_EVENT', businessId).filter(
    ({ event_date, status }) => event_date.startsWith(day) && status === 'ACTIVE',
  );

/** The hours of a day that the business has marked as busy. */
export const blockedHours = (db: ServiceDatabase, businessId: string, day: string): Hours[] =>
  listSlots(db, businessId, day)
    .filter(({ is_blocking }) => is_blocking !== 0)
    .map(({ start_time: start, end_time: end }) => ({ start, end }));

/** How many milliseconds a business's clock is ahead of universal time. */
export const clockAhead = (db: ServiceDatabase, businessId: string): number =>
  60_000 * (findRecord(db, 'BUSINESS', businessId)?.row.timezone_offset_minutes ?? 0);

export interface CancellationRules {
  /** What comes back when a booking is cancelled after the delay. */
  refundPercentage: number;
  delayHours: number;
  durationMinutes: number;
}

/** On what terms a service is booked. */
export const cancellationRules = (article: RowOf<'ARTICLE'>): CancellationRules => ({
  refundPercentage: article.cancellation_refund_percentage ?? 100,
  delayHours: article.cancellation_delay_hours ?? 24,
  durationMinutes: article.service_duration_minutes || 30,
});

export interface Booking extends Hours {
  orderId: string;
  /** The seller. */
  businessId: string;
  day: string;
  title: string;
  /** Nobody removes it from the calendar. */
  isPaid: boolean;
}

const slotId = (orderId: string): string => idFor('booking', orderId);

/** A booking or a request stands in the seller's calendar; the phones get it with their next pull. */
export function addBookingSlot(db: ServiceDatabase, booking: Booking): void {
  const now = new Date().toISOString();
  const row: RowOf<'BUSINESS_CALENDAR_EVENT'> = {
    id: slotId(booking.orderId),
    business_id: booking.businessId,
    event_date: booking.day,
    start_time: booking.start,
    end_time: booking.end,
    title: booking.title,
    source_type: booking.isPaid ? 'ORDER' : 'MANUAL',
    source_order_id: booking.orderId,
    is_blocking: 1,
    status: 'ACTIVE',
    created_by_user_id: null,
    created_at: now,
    updated_at: now,
  };
  saveRecord(db, 'BUSINESS_CALENDAR_EVENT', { ownerId: booking.businessId, row });
}

/** The booking was cancelled: its hour is free again. */
export function removeBookingSlot(db: ServiceDatabase, orderId: string): void {
  const id = slotId(orderId);
  if (findRecord(db, 'BUSINESS_CALENDAR_EVENT', id)) {
    changeRecord(db, 'BUSINESS_CALENDAR_EVENT', id, { status: 'ARCHIVED' });
  }
}

/** The service has ended: it is still to be read there, and the hour can be used for something else. */
export function releaseBookingSlot(db: ServiceDatabase, orderId: string): void {
  const id = slotId(orderId);
  if (findRecord(db, 'BUSINESS_CALENDAR_EVENT', id)) {
    changeRecord(db, 'BUSINESS_CALENDAR_EVENT', id, { is_blocking: 0 });
  }
}

export function addCalendarPaths({ signedIn }: Paths, db: ServiceDatabase): void {
  signedIn.get<typeof getBusinessCalendarEventsLive>(
    '/businesses/:id/calendar-events',
    ({ userId, param, query }) => {
      openBusiness(db, userId, param('id'));
      return {
        events: listSlots(db, param('id'), query('month')).map((slot) => ({
          id: slot.id,
          eventDate: slot.event_date,
          startTime: slot.start_time,
          endTime: slot.end_time,
          title: slot.title,
          isBlocking: slot.is_blocking !== 0,
          sourceType: slot.source_type,
        })),
      };
    },
  );
}
