import { MIGRATIONS_2_TO_48 } from './from2to48';
import { MIGRATIONS_49_TO_99 } from './from49to99';

/**
 * What brings a file of one version to the next, oldest first. A new file runs all of them too. New columns come by
 * `addColumns`: there `db/newColumns.ts` reads what known rows lack after an update.
 */
export const MIGRATIONS = [...MIGRATIONS_2_TO_48, ...MIGRATIONS_49_TO_99];

/** The layout version that a started file has. */
export const SCHEMA_VERSION = Math.max(...MIGRATIONS.map(({ version }) => version));
