import type { EntityType } from '@/db/syncQueue';
import type { Columns } from '@/db/writeRow';
import type { Actor, Deed } from './area';
import { type Records, rowsIn } from './serverRecords';

type Change = (actor: Actor, row: never, value: string) => Promise<unknown>;

interface SharedRecords {
  type: EntityType;
  list: (actor: Actor) => Promise<unknown[]>;
  /** Writes one column, as somebody does on a screen. */
  columns: Record<string, Change>;
  /** Whether nobody could change it any more. */
  isFinal?: (row: Columns) => boolean;
}

/**
 * Records that all phones change, each in a column of its own: whatever the others do meanwhile, what a phone wrote last
 * is what everybody reads at the end.
 */
export function changedApart({ type, list, columns, isFinal = () => false }: SharedRecords) {
  /** By record and column: the phone that changes it, and what it may hold. */
  const written = new Map<string, { phone: string; values: string[] }>();
  let changes = 0;

  const change: Deed = async (actor, random) => {
    const row = random.pick((await list(actor)).slice(0, 3)) as Columns | null;
    if (!row) return;
    const phone = await nameOf(actor);
    const free = Object.keys(columns).filter(
      (name) => (written.get(`${row.id} ${name}`)?.phone ?? phone) === phone,
    );
    const column = random.pick(free);
    if (!column) return;
    const key = `${row.id} ${column}`;
    const value = String(++changes);
    // A phone that dies may have written it or not.
    const before = written.get(key)?.values ?? [String(row[column])];
    written.set(key, { phone, values: [...before, value] });
    await columns[column]!(actor, row as never, value);
    written.set(key, { phone, values: [value] });
  };

  const findFaults = (server: Records): string[] =>
    rowsIn<Columns>(server, type)
      .filter((row) => !isFinal(row))
      .flatMap((row) =>
        Object.keys(columns).flatMap((column) => {
          const values = written.get(`${row.id} ${column}`)?.values;
          if (!values || values.includes(String(row[column]))) return [];
          return [`${column} of ${type} ${row.id} is ${row[column]}, and was last set to ${values.at(-1)}`];
        }),
      );

  return { change, findFaults };
}

const nameOf = async ({ app }: Actor): Promise<string> => {
  const db = await app.getDatabase();
  const key = 'local_device_id';
  return (await db.first<{ value: string }>('SELECT value FROM schema_meta WHERE key = ?', [key]))!.value;
};
