import { createHash } from 'node:crypto';
import { CREATE_TABLE_STATEMENTS } from './schema';

const ON_PHONES = '99e3c328a5b94ea88c2b3834b49a2d0828c0e35e8eb6e6156d9b528d20bdcf8c';

test('the base tables are as they are on phones in use', () => {
  const layout = CREATE_TABLE_STATEMENTS.join(';').replace(/\s+/g, ' ');
  if (createHash('sha256').update(layout).digest('hex') === ON_PHONES) return;
  throw new Error(
    'A phone in use has its tables already: what changes in db/schema.ts never reaches it. Put db/schema.ts back, ' +
      'and write the new column, value or table as a new entry at the end of MIGRATIONS, in db/migrations/index.ts.',
  );
});
