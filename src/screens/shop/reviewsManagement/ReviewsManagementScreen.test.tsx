/*
 * Checks that one list that could not be read keeps the number out of the filter, and that trying
 * again brings it in.
 */
import { screen } from '@testing-library/react-native';
import { clearReadCache } from '@/api/offlineCache';
import { saveSession } from '@/api/sessionStorage';
import { emptyDatabase } from '../../../../tests/support/database';
import { openScreen, press } from '../../../../tests/support/screen';
import { type ScriptedReply, withScriptedServer } from '../../../../tests/support/scriptedServer';
import { ReviewsManagementScreen } from './ReviewsManagementScreen';

const server = withScriptedServer();

test.each<[string, ScriptedReply]>([
  ['{}', { body: {} }],
  ['a 500', { status: 500, body: {} }],
  ['half a reply', { body: '{"reviews": [{"id"' }],
])('reviews that came as %s are not counted as answered, and can be asked for again', async (_, failure) => {
  // Emptied first, so that nothing read in an earlier case can answer for the list that fails.
  await emptyDatabase();
  await clearReadCache();
  await saveSession('token', '+22890112233');
  const reviews = [{ id: 'one', rating: 4, comment: 'Bon riz' }];
  // Only the employees' list fails. The other two hold a review without a reply, yet the filter
  // must show no number.
  server.answer = ({ path }) => (path.endsWith('/employee-reviews') ? failure : { body: { reviews } });
  openScreen('ReviewsManagement', ReviewsManagementScreen, { params: { businessId: 'shop' } });
  await screen.findByRole('button', { name: 'À répondre' });
  server.answer = () => ({ body: { reviews } });
  await press('Réessayer');
  // The same unanswered review now comes back for each of the three lists, hence 3.
  await screen.findByRole('button', { name: 'À répondre · 3' });
  expect(screen.queryByText('Réessayer')).toBeNull();
});
