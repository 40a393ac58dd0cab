import type { ReceiptRow, SaleRow } from '@/db/rows';
import type { EntityType } from '@/db/syncQueue';
import type { Columns } from '@/db/writeRow';
import type { Service } from '../../local-service/service';

/** What the service holds of a business. */
export type Records = Map<EntityType, Columns[]>;

export function serverRecords({ service, businessId }: { service: Service; businessId: string }): Records {
  const records: Records = new Map();
  const rows = service.db
    .prepare<string[], { type: EntityType; body: string }>(
      'SELECT type, body FROM records WHERE owner_id = ?',
    )
    .all(businessId);
  for (const { type, body } of rows) records.set(type, [...(records.get(type) ?? []), JSON.parse(body)]);
  return records;
}

export const rowsIn = <Row>(server: Records, type: EntityType): Row[] =>
  (server.get(type) ?? []) as unknown as Row[];

export const cancelledSales = (server: Records): Set<string> =>
  new Set(
    rowsIn<SaleRow>(server, 'SALE')
      .filter((sale) => sale.sale_status === 'CANCELLED')
      .map((sale) => sale.id),
  );

/** The change that the service has paid into wallets: it has not moved the till. */
export const returnsIntoWallets = (server: Records): Set<string> =>
  new Set(
    rowsIn<ReceiptRow>(server, 'RECEIPT')
      .filter(
        (receipt) => receipt.receipt_type === 'CHANGE_RETURN' && receipt.receipt_number.includes('-SORI-'),
      )
      .map((receipt) => receipt.source_entity_id),
  );
