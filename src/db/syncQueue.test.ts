import { emptyDatabase } from '../../tests/support/database';
import { ENTITY_TABLE_MAP, SYNC_DEPENDENCY_ORDER } from './syncQueue';

test('every record is sent behind those that it names', async () => {
  const db = await emptyDatabase();
  const order: readonly string[] = SYNC_DEPENDENCY_ORDER;
  const rankOf = (type: string) => (order.includes(type) ? order.indexOf(type) : order.length);
  const tables = Object.entries(ENTITY_TABLE_MAP);
  const wrong: string[] = [];
  for (const [type, table] of tables) {
    for (const { table: named } of await db.all<{ table: string }>(`PRAGMA foreign_key_list(${table})`)) {
      const parent = tables.find(([, one]) => one === named)?.[0];
      if (parent && rankOf(parent) > rankOf(type)) wrong.push(`${type} before ${parent}`);
    }
  }
  expect(wrong).toEqual([]);
});
