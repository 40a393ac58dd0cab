import { getDatabase, type Tx } from '@/db/connection';
import { generateId, nowISO } from '@/db/ids';
import { ensureBusiness } from '@/db/placeholders';
import type { ArticleSupplierLinkRow } from '@/db/rows';
import { addRecord, changeRecord } from '@/db/syncedRecords';
import { logAction } from '@/services/accounts/auditLog';

// From whom a business buys an article, or gets what a line of a quote needs. A link is archived, never deleted.

export interface NewSupplierLink {
  businessId: string;
  /** What is restocked: one of its own articles, or a line of a quote. */
  articleId?: string | null;
  quoteItemId?: string | null;
  supplierBusinessId: string;
  /** As somebody has just seen them: the phone may never have heard of this business. */
  supplierName?: string;
  supplierSlug?: string | null;
  supplierArticleId?: string | null;
  supplierArticleLabel?: string | null;
  packagingRatio?: number | null;
  packagingUnitLabel?: string | null;
  commissionProgramId?: string | null;
  commissionLinkToken?: string | null;
  actingUserId: string;
}

export interface SupplierLink extends ArticleSupplierLinkRow {
  supplier_business_name: string | null;
  supplier_boutique_slug: string | null;
}

/** Runs on the caller's handle: the shop links one supplier, a quote several with its lines. */
export async function addSupplierLink(tx: Tx, input: NewSupplierLink): Promise<ArticleSupplierLinkRow> {
  const { businessId, supplierBusinessId, actingUserId } = input;
  const articleId = input.articleId ?? null;
  const quoteItemId = input.quoteItemId ?? null;
  if ((articleId === null) === (quoteItemId === null)) {
    throw new Error('addSupplierLink: exactement articleId OU quoteItemId doit etre fourni.');
  }
  await ensureBusiness(tx, supplierBusinessId, input.supplierName, input.supplierSlug);
  const now = await nextTime(tx, (articleId ?? quoteItemId)!);
  const link: ArticleSupplierLinkRow = {
    id: generateId(),
    article_id: articleId,
    quote_item_id: quoteItemId,
    business_id: businessId,
    besoin_id: null,
    supplier_business_id: supplierBusinessId,
    supplier_article_id: input.supplierArticleId ?? null,
    supplier_article_label: input.supplierArticleLabel ?? null,
    packaging_ratio: input.packagingRatio ?? null,
    packaging_unit_label: input.packagingUnitLabel ?? null,
    availability: 'INCONNU',
    availability_checked_at: null,
    commission_program_id: input.commissionProgramId ?? null,
    commission_link_token: input.commissionLinkToken ?? null,
    status: 'ACTIVE',
    created_by_user_id: actingUserId,
    created_at: now,
    updated_at: now,
  };
  await addRecord(tx, businessId, 'ARTICLE_SUPPLIER_LINK', link);
  await logAction(tx, {
    businessId,
    userId: actingUserId,
    entityType: 'ARTICLE_SUPPLIER_LINK',
    entityId: link.id,
    actionType: 'CREATE',
    newData: { articleId, quoteItemId, supplierBusinessId },
  });
  return link;
}

// The first supplier of a line sets its price. No two have the same time, or each phone would take another one.

const soMuchLater = (at: string, milliseconds: number): string =>
  new Date(Date.parse(at) + milliseconds).toISOString();

async function nextTime(tx: Tx, linkedId: string): Promise<string> {
  const newest = await tx.first<{ at: string | null }>(
    'SELECT max(created_at) AS at FROM article_supplier_links WHERE article_id = ? OR quote_item_id = ?',
    [linkedId, linkedId],
  );
  const now = nowISO();
  return newest?.at && newest.at >= now ? soMuchLater(newest.at, 1) : now;
}

/** Runs on the caller's handle, as `addSupplierLink`. */
export async function removeSupplierLink(
  tx: Tx,
  linkId: string,
  businessId: string,
  userId: string,
): Promise<void> {
  await changeRecord(tx, businessId, 'ARTICLE_SUPPLIER_LINK', linkId, {
    status: 'ARCHIVED',
    updated_at: nowISO(),
  });
  await logAction(tx, {
    businessId,
    userId,
    entityType: 'ARTICLE_SUPPLIER_LINK',
    entityId: linkId,
    actionType: 'UPDATE',
    newData: { status: 'ARCHIVED' },
  });
}

interface MovedLinks {
  fromItemId: string;
  /** Null when the line has ended. */
  toItemId: string | null;
  businessId: string;
  userId: string;
  at: string;
}

/** Takes the suppliers of a quote's line along to the row that has replaced it. */
export async function copySupplierLinks(tx: Tx, moved: MovedLinks): Promise<void> {
  const { fromItemId, toItemId, businessId, userId, at } = moved;
  const links = await tx.all<ArticleSupplierLinkRow>(
    `SELECT * FROM article_supplier_links WHERE quote_item_id = ? AND status = 'ACTIVE' ORDER BY created_at, rowid`,
    [fromItemId],
  );
  for (const [place, link] of links.entries()) {
    if (toItemId) {
      const copiedAt = soMuchLater(at, place);
      const copy = { ...link, id: generateId(), quote_item_id: toItemId };
      await addRecord(tx, businessId, 'ARTICLE_SUPPLIER_LINK', {
        ...copy,
        article_id: null,
        besoin_id: null,
        created_by_user_id: userId,
        created_at: copiedAt,
        updated_at: copiedAt,
      });
      await logAction(tx, {
        businessId,
        userId,
        entityType: 'ARTICLE_SUPPLIER_LINK',
        entityId: copy.id,
        actionType: 'CREATE',
        previousData: link,
        newData: copy,
      });
    }
    await removeSupplierLink(tx, link.id, businessId, userId);
  }
}

const WITH_SUPPLIER = `SELECT l.*, b.business_name AS supplier_business_name, b.boutique_slug AS supplier_boutique_slug
  FROM article_supplier_links l LEFT JOIN businesses b ON b.id = l.supplier_business_id`;

const readLinks = async (condition: string, values: string[]): Promise<SupplierLink[]> =>
  (await getDatabase()).all<SupplierLink>(
    `${WITH_SUPPLIER} WHERE l.status = 'ACTIVE' AND ${condition} ORDER BY l.created_at, l.rowid`,
    values,
  );

/** The oldest first, as in the others. */
export const getSupplierLinksForArticle = (articleId: string): Promise<SupplierLink[]> =>
  readLinks('l.article_id = ?', [articleId]);

export const getSupplierLinksForQuoteItem = (quoteItemId: string): Promise<SupplierLink[]> =>
  readLinks('l.quote_item_id = ?', [quoteItemId]);

/** The business's own articles that are restocked with this one of the supplier. */
export const getSupplierLinksForSupplierArticle = (
  businessId: string,
  supplierBusinessId: string,
  supplierArticleId: string,
): Promise<SupplierLink[]> =>
  readLinks(
    `l.business_id = ? AND l.supplier_business_id = ? AND l.supplier_article_id = ? AND l.article_id IS NOT NULL`,
    [businessId, supplierBusinessId, supplierArticleId],
  );

export async function getSupplierLinkById(linkId: string): Promise<SupplierLink | null> {
  return (await getDatabase()).first<SupplierLink>(`${WITH_SUPPLIER} WHERE l.id = ?`, [linkId]);
}

export interface SupplierLinkChanges {
  supplierArticleLabel?: string | null;
  packagingRatio?: number | null;
  packagingUnitLabel?: string | null;
}

/** What is not given stays. */
export const updateSupplierLink = (
  linkId: string,
  businessId: string,
  changes: SupplierLinkChanges,
): Promise<void> =>
  change(businessId, linkId, {
    ...(changes.supplierArticleLabel != null && { supplier_article_label: changes.supplierArticleLabel }),
    ...(changes.packagingRatio != null && { packaging_ratio: changes.packagingRatio }),
    ...(changes.packagingUnitLabel != null && { packaging_unit_label: changes.packagingUnitLabel }),
  });

export const setSupplierAvailability = (
  linkId: string,
  businessId: string,
  availability: ArticleSupplierLinkRow['availability'],
): Promise<void> => change(businessId, linkId, { availability, availability_checked_at: nowISO() });

async function change(
  businessId: string,
  linkId: string,
  columns: Partial<ArticleSupplierLinkRow>,
): Promise<void> {
  const db = await getDatabase();
  await db.transaction((tx) =>
    changeRecord(tx, businessId, 'ARTICLE_SUPPLIER_LINK', linkId, { ...columns, updated_at: nowISO() }),
  );
}
