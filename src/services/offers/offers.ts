import { getDatabase } from '@/db/connection';
import { generateId, nowISO } from '@/db/ids';
import type { OpportunityItemRow, OpportunityRow } from '@/db/rows';
import { addRecord, addRecords, changeRecord, type NewRecord } from '@/db/syncedRecords';
import { enqueueSyncOfAll } from '@/db/syncQueue';

// What a business offers to the buyers around it. They read it from the service, which shows it while it runs.

export type OpportunityListingType = OpportunityRow['type'];
export type OpportunityListingStatus = OpportunityRow['status'];
export type OpportunityListingAction = OpportunityRow['action_type'];

/** One article of a promotion or special sale. */
export interface OfferDraftItem {
  articleId: string;
  articleName: string;
  /** Of one unit, in this offer. */
  priceAmount: number;
  originalPrice?: number;
  /** Without it there is no limit. */
  quantity?: number;
  imageUri?: string;
}

interface OfferHead {
  businessId: string;
  createdByUserId: string;
  type: OpportunityListingType;
  title: string;
  description?: string;
  /** The first moment of the first day, or the one in which the offer was made. */
  dateStart?: string;
  /** The last millisecond of the last day; an offer without one runs until it is withdrawn. */
  dateEnd?: string;
  imageUri?: string;
}

interface SingleOffer extends OfferHead {
  /** Daily hours, "09:00". */
  timeStart?: string;
  timeEnd?: string;
  locationType: OpportunityRow['location_type'];
  locationName?: string;
  locationAddress?: string;
  latitude?: number;
  longitude?: number;
  priceType: OpportunityRow['price_type'];
  priceAmount?: number;
  actionType: OpportunityListingAction;
  /** The service that an appointment is for. */
  linkedArticleId?: string;
}

/** What a form hands to the preview, and the preview publishes. */
export interface OfferDraft extends SingleOffer {
  items?: OfferDraftItem[];
  /** These two are published at the end of the description. */
  forWhom?: string;
  importantInfo?: string;
}

/** Without its picture, which can weigh over a megabyte. */
export type Offer = Omit<OpportunityRow, 'image_uri'>;
export type OfferItem = Omit<OpportunityItemRow, 'image_uri'>;

/** Publishes one thing: an event, an appointment, an opportunity. */
export async function createOpportunity(offer: SingleOffer): Promise<string> {
  const row = newOffer(offer, {
    time_start: offer.timeStart ?? null,
    time_end: offer.timeEnd ?? null,
    location_type: offer.locationType,
    location_name: offer.locationName ?? null,
    location_address: offer.locationAddress ?? null,
    latitude: offer.latitude ?? null,
    longitude: offer.longitude ?? null,
    price_type: offer.priceType,
    price_amount: offer.priceAmount ?? null,
    action_type: offer.actionType,
    linked_article_id: offer.linkedArticleId ?? null,
  });
  const db = await getDatabase();
  await db.transaction((tx) => addRecord(tx, offer.businessId, 'OPPORTUNITY', row));
  return row.id;
}

/** Publishes articles at prices of their own, to be ordered in the shop. */
export async function createGroupedOpportunity(
  offer: OfferHead & { items: readonly OfferDraftItem[] },
): Promise<string> {
  const row = newOffer(offer, {
    location_type: 'MY_BUSINESS',
    price_type: 'PAID',
    action_type: 'COMMANDER',
  });
  const items = offer.items.map(
    (item): NewRecord => [
      'OPPORTUNITY_ITEM',
      {
        id: generateId(),
        opportunity_id: row.id,
        article_id: item.articleId,
        article_name: item.articleName,
        price_amount: item.priceAmount,
        original_price: item.originalPrice ?? null,
        quantity: item.quantity ?? null,
        image_uri: item.imageUri ?? null,
        status: 'ACTIVE',
        created_at: row.created_at,
        updated_at: row.updated_at,
      },
    ],
  );
  const db = await getDatabase();
  await db.transaction((tx) => addRecords(tx, offer.businessId, [['OPPORTUNITY', row], ...items]));
  return row.id;
}

function newOffer(offer: OfferHead, terms: Partial<OpportunityRow>) {
  const now = nowISO();
  return {
    id: generateId(),
    business_id: offer.businessId,
    type: offer.type,
    title: offer.title,
    description: offer.description ?? null,
    date_start: offer.dateStart ?? null,
    date_end: offer.dateEnd ?? null,
    image_uri: offer.imageUri ?? null,
    ...terms,
    status: 'ACTIVE',
    created_by_user_id: offer.createdByUserId,
    created_at: now,
    updated_at: now,
  } as const;
}

const OFFER_COLUMNS = Object.keys({
  id: 0,
  business_id: 0,
  type: 0,
  title: 0,
  description: 0,
  date_start: 0,
  date_end: 0,
  time_start: 0,
  time_end: 0,
  location_type: 0,
  location_name: 0,
  location_address: 0,
  latitude: 0,
  longitude: 0,
  price_type: 0,
  price_amount: 0,
  action_type: 0,
  linked_article_id: 0,
  status: 0,
  created_by_user_id: 0,
  created_at: 0,
  updated_at: 0,
} satisfies Record<keyof Offer, 0>).join(', ');

/** Everything that the business has published, newest first. An offer whose last day has passed reads as ended. */
export async function getOpportunitiesForBusiness(businessId: string): Promise<Offer[]> {
  const db = await getDatabase();
  const offers = await db.all<Offer>(
    `SELECT ${OFFER_COLUMNS} FROM opportunities WHERE business_id = ? ORDER BY created_at DESC`,
    [businessId],
  );
  const now = nowISO();
  return offers.map((offer) => (isOver(offer, now) ? { ...offer, status: 'ENDED' } : offer));
}

const isOver = ({ status, date_end }: Offer, now: string): boolean =>
  (status === 'ACTIVE' || status === 'UPCOMING') && Boolean(date_end) && date_end! < now;

/** The articles that are still part of the offers, in the order in which they were added. */
export async function getOpportunityItems(offerIds: readonly string[]): Promise<OfferItem[]> {
  const db = await getDatabase();
  return db.all<OfferItem>(
    `SELECT id, opportunity_id, article_id, article_name, price_amount, original_price, quantity, status, created_at, updated_at
     FROM opportunity_items
     WHERE opportunity_id IN (SELECT value FROM json_each(?)) AND status = 'ACTIVE' ORDER BY created_at, rowid`,
    [JSON.stringify(offerIds)],
  );
}

interface OfferChanges {
  title?: string;
  description?: string;
  dateEnd?: string;
  priceAmount?: number;
}

/** Corrects what is given and leaves the rest, which another phone may have changed meanwhile. */
export async function updateOpportunity(offerId: string, changes: OfferChanges): Promise<void> {
  const columns = {
    title: changes.title,
    description: changes.description,
    date_end: changes.dateEnd,
    price_amount: changes.priceAmount,
  };
  const given = Object.entries(columns).filter(([, value]) => value !== undefined);
  await changeOffer(offerId, Object.fromEntries(given));
}

export const cancelOpportunity = (offerId: string): Promise<void> =>
  changeOffer(offerId, { status: 'CANCELLED' });

async function changeOffer(offerId: string, changes: Partial<OpportunityRow>): Promise<void> {
  const db = await getDatabase();
  await db.transaction(async (tx) => {
    const offer = await tx.first<{ business_id: string }>(
      'SELECT business_id FROM opportunities WHERE id = ?',
      [offerId],
    );
    if (!offer) return;
    await changeRecord(tx, offer.business_id, 'OPPORTUNITY', offerId, { ...changes, updated_at: nowISO() });
  });
}

/** Takes one article out of an offer. */
export async function cancelOpportunityItem(itemId: string, businessId: string): Promise<void> {
  const db = await getDatabase();
  await db.transaction((tx) =>
    changeRecord(tx, businessId, 'OPPORTUNITY_ITEM', itemId, { status: 'CANCELLED', updated_at: nowISO() }),
  );
}

/** Has all offers sent again, so that the service surely knows them once it has verified the business. */
export async function enqueueAllLocalOpportunities(businessId: string): Promise<number> {
  const db = await getDatabase();
  return db.transaction(async (tx) => {
    const offers = await tx.all<{ id: string }>('SELECT id FROM opportunities WHERE business_id = ?', [
      businessId,
    ]);
    const ids = offers.map((offer) => offer.id);
    if (ids.length > 0) {
      await enqueueSyncOfAll(tx, { businessId, entityType: 'OPPORTUNITY', operationType: 'CREATE' }, ids);
    }
    return ids.length;
  });
}
