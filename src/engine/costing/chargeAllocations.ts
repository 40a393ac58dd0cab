import { getDatabase, type Tx } from '@/db/connection';
import type { ArticleChargeAllocationRow } from '@/db/rows';

/** A cost that an article bears, such as its transport. Only the service sends them. */
export interface ChargeAllocation {
  id: string;
  articleId: string;
  chargeLabel: string;
  allocationMethod: ArticleChargeAllocationRow['allocation_method'];
  allocatedAmount: number;
  /** What the amount bought. */
  quantity: number | null;
  unitOfMeasure: string | null;
  createdAt: string;
}

/** Those that hold, the oldest first. */
export async function getChargeAllocations(articleId: string): Promise<ChargeAllocation[]> {
  return findChargeAllocations(await getDatabase(), articleId);
}

export const findChargeAllocations = (tx: Tx, articleId: string): Promise<ChargeAllocation[]> =>
  tx.all<ChargeAllocation>(
    `SELECT id, article_id AS articleId, charge_label AS chargeLabel, allocation_method AS allocationMethod,
       allocated_amount AS allocatedAmount, quantity, unit_of_measure AS unitOfMeasure, created_at AS createdAt
     FROM article_charge_allocations WHERE article_id = ? AND status = 'ACTIVE' ORDER BY created_at, rowid`,
    [articleId],
  );

export async function computeTotalAllocatedCharges(articleId: string): Promise<number> {
  const allocations = await getChargeAllocations(articleId);
  return allocations.reduce((sum, { allocatedAmount }) => sum + allocatedAmount, 0);
}
