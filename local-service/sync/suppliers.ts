import type { ServiceDatabase } from '../database';

/** What anybody may know of a business, and the phone needs to show a supplier. */
const PUBLIC_COLUMNS = [
  'id',
  'owner_user_id',
  'business_name',
  'business_type',
  'activity_specialty',
  'country_code',
  'city',
  'boutique_active',
  'boutique_slug',
  'certification_status',
  'status',
  'created_at',
  'updated_at',
];

/** The suppliers that a business has linked, when the link or the supplier is news: rows as JSON texts. */
export const listLinkedSuppliers = (db: ServiceDatabase, businessId: string, since: string): string[] =>
  db
    .prepare<object, string>(
      `SELECT (SELECT json_group_object(key, value) FROM json_each(b.body)
               WHERE key IN (SELECT value FROM json_each(@columns)))
       FROM records b WHERE b.type = 'BUSINESS' AND b.id <> @businessId AND EXISTS (
         SELECT 1 FROM records l WHERE l.type = 'ARTICLE_SUPPLIER_LINK' AND l.owner_id = @businessId
           AND json_extract(l.body, '$.supplier_business_id') = b.id
           AND max(l.received_at, b.received_at) > @since)`,
    )
    .pluck()
    .all({ businessId, since, columns: JSON.stringify(PUBLIC_COLUMNS) }) as string[];
