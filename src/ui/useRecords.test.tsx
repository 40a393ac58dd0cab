/*
 * Opens the same screen three times and counts how often its records are really read.
 */
import { screen } from '@testing-library/react-native';
import { Text } from 'react-native';
import { emptyDatabase } from '../../tests/support/database';
import { openScreen } from '../../tests/support/screen';
import { useRecords } from './useRecords';

/**
 * Outside the component, so that the count survives each unmount.
 */
let reads = 0;

function Readings() {
  const { data } = useRecords('readings', async () => ++reads);
  return <Text>{`${data} lectures`}</Text>;
}

test('coming back reads again only after something was written', async () => {
  const db = await emptyDatabase();
  const visit = async () => {
    const { unmount } = openScreen('Catalogue', Readings);
    await screen.findByText(/^\d/);
    // The database answers in turn: what the visit asked for has been read by now.
    for (let turn = 0; turn < 3; turn++) await db.all('SELECT 1');
    unmount();
    return reads;
  };
  expect(await visit()).toBe(1);
  expect(await visit()).toBe(1);
  // Any write raises SQLite's `total_changes()`, even to a table the screen doesn't read, so the
  // kept reading no longer matches and the third visit reads again.
  await db.run(`INSERT INTO schema_meta (key, value) VALUES ('a', 'b')`);
  expect(await visit()).toBe(2);
});
