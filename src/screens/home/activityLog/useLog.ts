import { type AuditLogEntry, getAuditLogForBusiness } from '@/services/accounts/auditLog';
import { getActiveArticleNames } from '@/services/catalogue/articles';
import { useRecords } from '@/ui/useRecords';

export interface Log {
  entries: AuditLogEntry[];
  articleNames: ReadonlyMap<string, string>;
}

/** The newest entries of a business; null for whoever may not read them. */
export function useLog(businessId: string, mayRead: () => Promise<boolean>) {
  const { data, loading } = useRecords(`activityLog:${businessId}`, async () =>
    (await mayRead()) ? readLog(businessId) : null,
  );
  return { log: data, loading };
}

async function readLog(businessId: string): Promise<Log> {
  const entries = await getAuditLogForBusiness(businessId);
  const moved = entries.flatMap(({ entity_type, new_data }) =>
    entity_type === 'STOCK_MOVEMENT' && typeof new_data?.article_id === 'string' ? [new_data.article_id] : [],
  );
  // Without the names the entries can still be read.
  const articleNames = await getActiveArticleNames(moved).catch(() => new Map<string, string>());
  return { entries, articleNames };
}
