import type { EntityType } from '@/db/syncQueue';
import type { ServiceDatabase } from '../database';
import type { RecordRow } from '../records';

/** What each column that names another record points to. */
const PARENTS: Record<string, EntityType> = {
  owner_user_id: 'USER',
  user_id: 'USER',
  created_by_user_id: 'USER',
  business_id: 'BUSINESS',
  supplier_business_id: 'BUSINESS',
  article_id: 'ARTICLE',
  linked_article_id: 'ARTICLE',
  customer_id: 'CUSTOMER',
  sale_id: 'SALE',
  converted_sale_id: 'SALE',
  quote_id: 'QUOTE',
  supersedes_quote_id: 'QUOTE',
  cloned_from_quote_id: 'QUOTE',
  quote_item_id: 'QUOTE_ITEM',
  supersedes_item_id: 'QUOTE_ITEM',
  change_due_id: 'CHANGE_DUE',
  supplier_link_id: 'ARTICLE_SUPPLIER_LINK',
  opportunity_id: 'OPPORTUNITY',
};

/** The one column name that means two things. */
const CATEGORIES: Partial<Record<EntityType, EntityType>> = {
  ARTICLE: 'ARTICLE_CATEGORY',
  EXPENSE: 'EXPENSE_CATEGORY',
};

export const parentType = (type: EntityType, column: string): EntityType | undefined =>
  column === 'category_id' ? CATEGORIES[type] : PARENTS[column];

/** The type of a record that this one names and the service has not received, or null. */
export function findMissingParent(db: ServiceDatabase, type: EntityType, row: RecordRow): EntityType | null {
  const isKnown = db.prepare<string[], object>('SELECT 1 FROM records WHERE type = ? AND id = ?');
  for (const [column, id] of Object.entries(row)) {
    const parent = parentType(type, column);
    if (parent && typeof id === 'string' && !isKnown.get(parent, id)) return parent;
  }
  return null;
}
