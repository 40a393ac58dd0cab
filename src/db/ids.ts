import { v5 } from 'uuid';
import { randomUUID } from '@/platform/random';

/** A new identifier for a row, the same on this phone, in the queue and on the server. */
export const generateId = (): string => randomUUID();

/** The current time as stored everywhere: UTC text that sorts by time. */
export const nowISO = (): string => new Date().toISOString();

const OWN_NAMESPACE = '7c1e4f0a-52d8-4b6e-9f37-c08a6d21b95e';

/**
 * The identifier that follows from the given texts: two phones that write the same thing apart write the same row.
 * The first text says what it is for, so that no two kinds of row meet. `addRecordOnce` writes such a row.
 */
export const idFor = (...texts: string[]): string => v5(JSON.stringify(texts), OWN_NAMESPACE);

/** Random digits, with zeros where an identifier tells its version and variant. */
const REVERSAL_MASK = '5d3c0a91-7be4-0f26-0c58-e1927ad4b36f';

/** The identifier of the row that undoes the given one: two phones that undo it apart write the same row. */
export const reversalId = (id: string): string =>
  id.replace(/[\da-f]/gi, (digit, position: number) =>
    (Number.parseInt(digit, 16) ^ Number.parseInt(REVERSAL_MASK[position] ?? '0', 16)).toString(16),
  );
