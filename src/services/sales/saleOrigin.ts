import type { Tx } from '@/db/connection';
import type { CustomerDebtRow } from '@/db/rows';

/** What is shown where the phone does not hold the record: a sale, a receipt, a customer. */
export const UNKNOWN = '—';

/** The names of what a sale sold, in the order of its lines. `saleId` is an expression. */
export const articlesOf = (saleId: string): string =>
  `coalesce((SELECT group_concat(article_name, ', ') FROM sale_items WHERE sale_id = ${saleId}), '')`;

/** The number of the receipt that was issued for a record; old numbers can occur twice, its source only once. */
export const receiptNumberOf = (sourceId: string): string =>
  `coalesce((SELECT receipt_number FROM receipts WHERE source_entity_id = ${sourceId}), '${UNKNOWN}')`;

/** The sale and the customer behind a debt or change due. */
export interface SaleOrigin {
  customerName: string;
  customerPhone: string | null;
  saleNumber: string;
  saleDate: string;
  saleReceiptNumber: string;
  articlesSummary: string;
}

type Owed = Pick<CustomerDebtRow, 'sale_id' | 'created_at'> & { customer_id: string | null };

export async function getSaleOrigin(tx: Tx, { sale_id, customer_id, created_at }: Owed): Promise<SaleOrigin> {
  const origin = await tx.first<SaleOrigin>(
    `SELECT coalesce(c.full_name, '${UNKNOWN}') AS customerName, c.phone_number AS customerPhone,
       coalesce(s.sale_number, '${UNKNOWN}') AS saleNumber, coalesce(s.sale_date, o.created_at) AS saleDate,
       ${receiptNumberOf('o.sale_id')} AS saleReceiptNumber, ${articlesOf('o.sale_id')} AS articlesSummary
     FROM (SELECT ? AS sale_id, ? AS customer_id, ? AS created_at) o
     LEFT JOIN customers c ON c.id = o.customer_id LEFT JOIN sales s ON s.id = o.sale_id`,
    [sale_id, customer_id, created_at],
  );
  return origin!;
}
