import type { ServiceDatabase } from '../database';
import type { RowOf } from '../records';

export interface LiveOffer {
  offer: RowOf<'OPPORTUNITY'>;
  /** The articles of a promotion or special sale, in the order in which they were added. */
  items: RowOf<'OPPORTUNITY_ITEM'>[];
}

/** What is on offer now, of one business or of all, newest first: neither withdrawn nor over. */
export function liveOffers(db: ServiceDatabase, businessId?: string): LiveOffer[] {
  const offers = db
    .prepare<unknown[], { body: string }>(
      `SELECT body FROM records WHERE type = 'OPPORTUNITY' AND owner_id = coalesce(?, owner_id)
         AND body ->> 'status' = 'ACTIVE' AND coalesce(body ->> 'date_end', '9') >= ?
       ORDER BY body ->> 'created_at' DESC`,
    )
    .all(businessId ?? null, new Date().toISOString());
  const items = db.prepare<unknown[], { body: string }>(
    `SELECT body FROM records WHERE type = 'OPPORTUNITY_ITEM' AND owner_id = ?
       AND body ->> 'opportunity_id' = ? AND body ->> 'status' = 'ACTIVE' ORDER BY rowid`,
  );
  return offers.map(({ body }) => {
    const offer: RowOf<'OPPORTUNITY'> = JSON.parse(body);
    return { offer, items: items.all(offer.business_id, offer.id).map((item) => JSON.parse(item.body)) };
  });
}
