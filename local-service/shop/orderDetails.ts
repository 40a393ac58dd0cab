/*
 * Keeps what a buyer says about delivery place, day and hour before there is an order to write it
 * on. The paths merge each piece into one JSON row per conversation through keepDetails, and
 * takeDetails hands the row over and deletes it. A delivery place is first tried on an order that
 * already exists and is kept for later only if none fits. Each path calls openTrade before
 * anything else, which ties the caller to the conversation.
 */
import type {
  setCustomFieldAnswers,
  setDeliveryLocation,
  setServiceRequestDetails,
} from '@/api/conversations';
import type { ServiceDatabase } from '../database';
import { openTrade } from '../network/conversations';
import type { Paths } from '../paths';
import { checkDayAndHour } from './calendar';
import type { Order } from './orders';

type Details = Partial<
  Pick<Order, 'delivery_latitude' | 'delivery_longitude' | 'requested_date' | 'requested_time'>
>;

export function createDetailsTable(db: ServiceDatabase): void {
  db.exec(
    'CREATE TABLE IF NOT EXISTS order_details (conversation_id TEXT PRIMARY KEY, details TEXT NOT NULL)',
  );
}

/**
 * A conversation without a row reads as an empty object, so callers can spread the result without
 * a check.
 */
const readDetails = (db: ServiceDatabase, conversationId: string): Details =>
  JSON.parse(
    db
      .prepare<[string], { details: string }>('SELECT details FROM order_details WHERE conversation_id = ?')
      .get(conversationId)?.details ?? '{}',
  );

/** What was said of the next order; it goes with that one alone. */
export function takeDetails(db: ServiceDatabase, conversationId: string): Details {
  // Read before the delete, or the details would be lost. A second call finds no row and returns
  // an empty object.
  const details = readDetails(db, conversationId);
  db.prepare('DELETE FROM order_details WHERE conversation_id = ?').run(conversationId);
  return details;
}

function keepDetails(db: ServiceDatabase, conversationId: string, details: Details): void {
  // New values win and the others stay: a place sent first survives a day sent afterwards, since
  // each call brings only its own columns.
  const all = { ...readDetails(db, conversationId), ...details };
  db.prepare('INSERT OR REPLACE INTO order_details VALUES (?, ?)').run(conversationId, JSON.stringify(all));
}

export function addDetailPaths({ signedIn }: Paths, db: ServiceDatabase): void {
  signedIn.patch<typeof setDeliveryLocation>(
    '/network/interactions/:id/delivery-location',
    ({ userId, param, body: { latitude, longitude } }) => {
      const { conversation } = openTrade(db, userId, param('id'));
      const place = { delivery_latitude: Number(latitude), delivery_longitude: Number(longitude) };
      // Paid at once, the order is there already.
      const { changes } = db
        .prepare(
          `UPDATE orders SET delivery_latitude = @delivery_latitude, delivery_longitude = @delivery_longitude
           WHERE rowid = (SELECT max(rowid) FROM orders WHERE conversation_id = @id)
             AND delivery_latitude IS NULL AND payment_status = 'NON_PAYEE'
             AND NOT EXISTS (SELECT 1 FROM messages WHERE id = message_id)`,
        )
        .run({ ...place, id: conversation.id });
      // The update reaches just the newest order of the conversation, and only while it has no
      // latitude, is unpaid and its message is not stored. In every other case the place waits for
      // the next order.
      if (changes === 0) keepDetails(db, conversation.id, place);
      return {};
    },
  );

  signedIn.patch<typeof setServiceRequestDetails>(
    '/network/interactions/:id/service-request-details',
    ({ userId, param, body }) => {
      const { conversation } = openTrade(db, userId, param('id'));
      // Checked before keeping, so a day or hour that is refused here leaves the stored details as
      // they were.
      checkDayAndHour(body.requestedDate, body.requestedTime);
      // A missing value becomes null and replaces an earlier one: sending a day alone clears the
      // hour that was kept before.
      keepDetails(db, conversation.id, {
        requested_date: body.requestedDate ?? null,
        requested_time: body.requestedTime ?? null,
      });
      return {};
    },
  );

  // The answers stand in the message too, where the seller reads them.
  signedIn.patch<typeof setCustomFieldAnswers>(
    '/network/interactions/:id/custom-field-answers',
    ({ userId, param }) => {
      // Called for its check alone; nothing is stored by this path.
      openTrade(db, userId, param('id'));
      return {};
    },
  );
}
