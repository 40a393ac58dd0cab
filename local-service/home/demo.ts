/*
 * Adds appointments and expenses to the demo shop, as records like those that phones send. Two
 * small builders fill the columns that the rows of a kind share, and each row is then saved under
 * the shop's business.
 */
import { randomUUID } from 'node:crypto';
import type { BusinessCalendarEventRow, ExpenseRow } from '@/db/rows';
import { dayKey } from '@/services/dates';
import type { ServiceDatabase } from '../database';
import type { DemoShop } from '../family';
import { saveRecord } from '../records';

/** What the shop's day holds beside its sales: two appointments and two expenses. */
export function addHomeDemo(db: ServiceDatabase, { businessId, userId }: DemoShop): void {
  // One instant serves all rows, for their creation as well as for the day they stand on, so they
  // belong to the day on which the demo is filled.
  const now = new Date().toISOString();
  const made = { business_id: businessId, created_by_user_id: userId, created_at: now, updated_at: now };
  const slot = (start_time: string, end_time: string, title: string): BusinessCalendarEventRow => ({
    ...made,
    id: randomUUID(),
    event_date: dayKey(now),
    start_time,
    end_time,
    title,
    source_type: 'MANUAL',
    source_order_id: null,
    status: 'ACTIVE',
    is_blocking: 0,
  });
  // Only amount and description differ; the columns for a category, a receipt or a network order
  // stay null.
  const expense = (amount: number, description: string): ExpenseRow => ({
    ...made,
    id: randomUUID(),
    category_id: null,
    expense_date: now,
    amount,
    description,
    expense_status: 'ACTIVE',
    receipt_reference: null,
    notes: null,
    network_interaction_id: null,
    network_order_id: null,
  });
  for (const row of [
    slot('10:00', '10:30', 'Livraison de riz'),
    slot('16:00', '17:00', 'Koffi, retouches'),
  ]) {
    saveRecord(db, 'BUSINESS_CALENDAR_EVENT', { ownerId: businessId, row: { ...row } });
  }
  for (const row of [expense(2500, 'Transport'), expense(1200, 'Sachets')]) {
    saveRecord(db, 'EXPENSE', { ownerId: businessId, row: { ...row } });
  }
}
