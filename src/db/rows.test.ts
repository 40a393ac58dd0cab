import { readFileSync } from 'node:fs';
import { describeRows, ROWS_FILE } from '../../scripts/rowTypes';

test('the row types are those of the current layout; after a new migration, `npm run rows` writes them', async () => {
  expect(readFileSync(ROWS_FILE, 'utf8')).toBe(await describeRows());
});
