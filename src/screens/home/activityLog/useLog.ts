import {
  type AuditLogEntry,
  countActionsSince,
  getActionsSince,
  getAuditLogForBusiness,
} from '@/services/accounts/auditLog';
import { getActiveArticleNames } from '@/services/catalogue/articles';
import { periodStartISO } from '@/services/home/figures';
import { useRecords } from '@/ui/useRecords';
import { COUNTED_KINDS, WATCHED_FOR_MS, WATCHED_KINDS } from './activity';

export interface Log {
  /** The newest ones, and whatever today's figures are made of: one new price can bring hundreds of others. */
  entries: AuditLogEntry[];
  /** Among these are the ones to be watched. */
  mayMatter: AuditLogEntry[];
  /** How much each person has done today. */
  actionsToday: ReadonlyMap<string, number>;
  articleNames: ReadonlyMap<string, string>;
}

/** What a business's journal shows on that day; null for whoever may not read it. */
export function useLog(businessId: string, day: string, mayRead: () => Promise<boolean>) {
  const { data, loading } = useRecords(`activityLog:${businessId}:${day}`, async () =>
    (await mayRead()) ? readLog(businessId) : null,
  );
  return { log: data, loading };
}

async function readLog(businessId: string): Promise<Log> {
  const midnight = periodStartISO('TODAY');
  const weekAgo = new Date(Date.now() - WATCHED_FOR_MS).toISOString();
  const newest = await getAuditLogForBusiness(businessId);
  const counted = await getActionsSince(businessId, midnight, COUNTED_KINDS);
  const mayMatter = await getActionsSince(businessId, weekAgo, WATCHED_KINDS);
  const known = new Set(newest.map(({ id }) => id));
  const entries = [...newest, ...counted.filter(({ id }) => !known.has(id))];
  const moved = [...entries, ...mayMatter].flatMap(({ entity_type, new_data }) =>
    entity_type === 'STOCK_MOVEMENT' && typeof new_data?.article_id === 'string' ? [new_data.article_id] : [],
  );
  // Without the names the entries can still be read.
  const articleNames = await getActiveArticleNames(moved).catch(() => new Map<string, string>());
  return { entries, mayMatter, actionsToday: await countActionsSince(businessId, midnight), articleNames };
}
