import type { Tx } from '@/db/connection';
import { deleteNote, readNote, writeNote } from '@/db/notes';
import type { ReceiptRow, SyncQueueRow } from '@/db/rows';
import { getEntityRow, SYNC_DEPENDENCY_ORDER } from '@/db/syncQueue';
import { INCOMPLETE_SALES } from './unsentSales';

const ranks = new Map<string, number>(SYNC_DEPENDENCY_ORDER.map((type, index) => [type, index]));
const rankOf = (entityType: string): number => ranks.get(entityType) ?? ranks.size;

/** Parents before what names them; among equals the order stays. */
export const parentsFirst = (entries: SyncQueueRow[]): SyncQueueRow[] =>
  entries.sort((a, b) => rankOf(a.entity_type) - rankOf(b.entity_type));

const LAST_PASS_ENDED_AT = 'push_ended_at';

/**
 * Lets the next pass begin behind this entry: pictures too large for a gateway would otherwise stand before all sales for
 * good. It outlives the app, which may be open for a moment only.
 */
export async function beginNextPassBehind(db: Tx, entry: SyncQueueRow): Promise<void> {
  await writeNote(db, LAST_PASS_ENDED_AT, entry.id);
}

async function takeBeginning(db: Tx, entries: SyncQueueRow[]): Promise<number> {
  const ended = await readNote(db, LAST_PASS_ENDED_AT);
  if (!ended) return 0;
  await deleteNote(db, LAST_PASS_ENDED_AT);
  return entries.findIndex((entry) => entry.id === ended) + 1;
}

/** The entries of one push pass. It learns how each one went, and keeps back what would be refused for want of another. */
export class PushLine {
  /** Records that the service does not have yet. */
  private readonly missing = new Set<string>();
  private incompleteSales: Set<string> | undefined;

  constructor(
    private readonly db: Tx,
    private readonly entries: SyncQueueRow[],
  ) {}

  /** Each entry at its turn, unless it has to wait for another pass. */
  async *[Symbol.asyncIterator](): AsyncGenerator<SyncQueueRow> {
    const begin = await takeBeginning(this.db, this.entries);
    const putBehind = this.entries.slice(0, begin);
    putBehind.forEach(this.lacks);
    const early: SyncQueueRow[] = [];
    for (const entry of [...this.entries.slice(begin), ...putBehind]) {
      if (await this.namesMissing(entry)) {
        early.push(entry);
        // A sale that waits for its customer keeps its own lines waiting.
        this.lacks(entry);
      } else if (await this.mayGo(entry)) yield entry;
    }
    // What they name may have been sent since.
    for (const entry of early) {
      if (!(await this.namesMissing(entry)) && (await this.mayGo(entry))) yield entry;
    }
  }

  has = ({ entity_id }: SyncQueueRow): void => {
    this.missing.delete(entity_id);
  };

  lacks = ({ entity_type, entity_id, operation_type }: SyncQueueRow): void => {
    // The service knows a person from their sign-in.
    if (operation_type === 'CREATE' && entity_type !== 'USER') this.missing.add(entity_id);
  };

  private async namesMissing({ entity_type, entity_id, operation_type }: SyncQueueRow): Promise<boolean> {
    if (this.missing.size === 0) return false;
    if (operation_type !== 'CREATE' && this.missing.has(entity_id)) return true;
    const row = await getEntityRow(this.db, entity_type, entity_id);
    return Object.values(row ?? {}).some(
      (value) => typeof value === 'string' && value !== entity_id && this.missing.has(value),
    );
  }

  /** Other phones take a sale for whole once they have its receipt: it waits until the rest of the sale went. */
  private async mayGo(entry: SyncQueueRow): Promise<boolean> {
    if (entry.entity_type !== 'RECEIPT') return true;
    this.incompleteSales ??= new Set(
      (await this.db.all<{ saleId: string }>(INCOMPLETE_SALES)).map((row) => row.saleId),
    );
    if (this.incompleteSales.size === 0) return true;
    const receipt = await this.db.first<Pick<ReceiptRow, 'source_entity_id'>>(
      'SELECT source_entity_id FROM receipts WHERE id = ?',
      [entry.entity_id],
    );
    return !this.incompleteSales.has(receipt?.source_entity_id ?? '');
  }
}
