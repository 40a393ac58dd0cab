import { BEGINS_SO, rangeOf } from './notes';
import type { Tx } from './statementQueue';

/**
 * Begins the key of each note that says up to when a pull has brought records: `sync/lastPull.ts`. The business follows, a
 * blank, and whose pull it was, or this.
 */
export const PULL_TIMES = 'last_pull:';
export const OF_NOBODY = 'nobody';

/** Leaves of each business the latest time alone, as nobody's. */
export async function forgetWhosePulls(tx: Tx): Promise<void> {
  const times = rangeOf(PULL_TIMES);
  await tx.run(
    `INSERT OR REPLACE INTO schema_meta (key, value)
     SELECT substr(key, 1, instr(key, ' ')) || '${OF_NOBODY}' AS latest, max(value) FROM schema_meta WHERE ${BEGINS_SO} GROUP BY latest`,
    times,
  );
  await tx.run(`DELETE FROM schema_meta WHERE ${BEGINS_SO} AND key NOT LIKE '% ${OF_NOBODY}'`, times);
}
