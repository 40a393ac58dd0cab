/*
 * Drives the process screen against a scripted server, from several starting states until the
 * advance button is gone, and compares the changes it asked for. The server remembers the status
 * between requests, so each reply builds on the change before.
 */
import { screen, waitFor } from '@testing-library/react-native';
import type { ProcessFamily, ProcessStatus } from '@/api/economy';
import { clearReadCache } from '@/api/offlineCache';
import { saveSession } from '@/api/sessionStorage';
import { emptyDatabase } from '../../../../tests/support/database';
import { openScreen, press, waitUntilGone } from '../../../../tests/support/screen';
import { withScriptedServer } from '../../../../tests/support/scriptedServer';
import { ProcessusDetailScreen } from './ProcessusDetailScreen';

const server = withScriptedServer();

beforeEach(async () => {
  await emptyDatabase();
  await clearReadCache();
  await saveSession('token', '+22990000000');
});

test.each<[ProcessStatus, ProcessFamily, string[]]>([
  ['INITIATED', 'ENGAGEMENT', ['IN_PROGRESS', 'FINISHED']],
  ['SUSPENDED', 'EXECUTION', ['CLOSED']],
  ['FINISHED', 'CLOSURE', []],
])('a process %s of the family %s is moved on to its end', async (first, processFamily, steps) => {
  let status = first;
  // One answer serves both reading and changing: a body with `targetState` moves the status, any
  // other request gets it back unchanged.
  server.answer = ({ body }) => {
    status = (body as { targetState?: ProcessStatus } | null)?.targetState ?? status;
    return { body: { id: 'p', status, processFamily, opportunityIds: ['a', 'b'] } };
  };
  openScreen('ProcessusDetail', ProcessusDetailScreen, {
    params: { businessId: 'shop', userId: 'awa', processId: 'p' },
  });
  // The 2 counts the opportunity ids, so finding it means that the process has been loaded.
  await screen.findByText('2');
  const sent = () => server.requests.filter(({ method }) => method === 'PATCH').map(({ body }) => body);
  for (const [index] of steps.entries()) {
    // The button must be enabled again before the next press, and the count of `PATCH` requests
    // confirms that the press was sent.
    await waitFor(() => expect(screen.getByRole('button', { name: 'Faire progresser' })).toBeEnabled());
    await press('Faire progresser');
    await waitFor(() => expect(sent()).toHaveLength(index + 1));
  }
  await waitUntilGone(() => screen.queryByRole('button', { name: 'Faire progresser' }));
  expect(sent()).toEqual(steps.map((targetState) => ({ targetState })));
  // The family alone decides about this button, so it is still there when the process has ended.
  expect(screen.queryAllByRole('button', { name: 'Transformer en devis' })).toHaveLength(
    processFamily === 'ENGAGEMENT' ? 1 : 0,
  );
});
