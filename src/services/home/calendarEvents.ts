import { getDatabase } from '@/db/connection';
import { generateId, nowISO } from '@/db/ids';
import type { BusinessCalendarEventRow } from '@/db/rows';
import { addRecord, changeRecord } from '@/db/syncedRecords';

/** One slot in a business's calendar: an appointment, a reservation, or time that can't be booked. */
export interface CalendarEvent {
  id: string;
  /** "2026-03-05", as the phone's calendar counts. */
  eventDate: string;
  /** "09:30" */
  startTime: string;
  endTime: string;
  title: string;
  isBlocking: boolean;
  /** `MANUAL` for what the business can remove: what somebody has entered, or a request without a deposit. */
  sourceType?: string;
}

/** `monthIndex` counts from 0. */
export function getCalendarEventsForMonth(
  businessId: string,
  year: number,
  monthIndex: number,
): Promise<CalendarEvent[]> {
  const month = `${year}-${String(monthIndex + 1).padStart(2, '0')}`;
  return findEvents(businessId, `${month}-00`, `${month}-99`);
}

export const getCalendarEventsForDay = (businessId: string, dateKey: string): Promise<CalendarEvent[]> =>
  findEvents(businessId, dateKey, dateKey);

async function findEvents(businessId: string, from: string, to: string): Promise<CalendarEvent[]> {
  const db = await getDatabase();
  const rows = await db.all<BusinessCalendarEventRow>(
    `SELECT * FROM business_calendar_events
     WHERE business_id = ? AND event_date BETWEEN ? AND ? AND status = 'ACTIVE' ORDER BY event_date, start_time`,
    [businessId, from, to],
  );
  return rows.map((row) => ({
    id: row.id,
    eventDate: row.event_date,
    startTime: row.start_time,
    endTime: row.end_time,
    title: row.title,
    isBlocking: row.is_blocking !== 0,
    sourceType: row.source_type,
  }));
}

export async function addCalendarEvent(
  businessId: string,
  userId: string,
  eventDate: string,
  startTime: string,
  endTime: string,
  title: string,
  isBlocking: boolean,
): Promise<CalendarEvent> {
  const event = { id: generateId(), eventDate, startTime, endTime, title, isBlocking, sourceType: 'MANUAL' };
  const now = nowISO();
  const db = await getDatabase();
  await db.transaction((tx) =>
    addRecord(tx, businessId, 'BUSINESS_CALENDAR_EVENT', {
      id: event.id,
      business_id: businessId,
      event_date: eventDate,
      start_time: startTime,
      end_time: endTime,
      title,
      is_blocking: Number(isBlocking),
      source_type: event.sourceType,
      status: 'ACTIVE',
      created_by_user_id: userId,
      created_at: now,
      updated_at: now,
    }),
  );
  return event;
}

/** The slot leaves the calendar; its record stays. A booking is cancelled with its customer, and not here. */
export async function removeCalendarEvent(businessId: string, eventId: string): Promise<void> {
  const db = await getDatabase();
  await db.transaction(async (tx) => {
    const slot = await tx.first<BusinessCalendarEventRow>(
      'SELECT source_type FROM business_calendar_events WHERE id = ?',
      [eventId],
    );
    if (slot?.source_type !== 'MANUAL') return;
    const removed = { status: 'ARCHIVED' as const, updated_at: nowISO() };
    await changeRecord(tx, businessId, 'BUSINESS_CALENDAR_EVENT', eventId, removed);
  });
}

/** The slots that were removed on this phone or, as far as it knows, on another one. */
export async function getRemovedCalendarEventIds(businessId: string): Promise<Set<string>> {
  const db = await getDatabase();
  const rows = await db.all<{ id: string }>(
    `SELECT id FROM business_calendar_events WHERE business_id = ? AND status <> 'ACTIVE'`,
    [businessId],
  );
  return new Set(rows.map(({ id }) => id));
}
