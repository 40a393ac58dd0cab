import { act, screen } from '@testing-library/react-native';
import { saveSession } from '@/api/sessionStorage';
import { AText } from '@/ui/text';
import { openScreen } from '../../tests/support/screen';
import { type ScriptedReply, withScriptedServer } from '../../tests/support/scriptedServer';
import { type Navigation, useNavigation } from './useNavigation';
import { useReseauBadgeCount } from './useReseauBadgeCount';

const server = withScriptedServer();

let navigation: Navigation;
function Tabs() {
  const count = useReseauBadgeCount();
  const own = useNavigation();
  navigation = own;
  return <AText>{`${count} à lire`}</AText>;
}

test('whoever comes back from a conversation is not told of its messages by a late answer', async () => {
  await saveSession('token', '+22890112233');
  const asked: ((unread: number) => void)[] = [];
  server.answer = ({ path }) =>
    path.endsWith('/unread-messages-count')
      ? new Promise<ScriptedReply>((resolve) => {
          asked.push((unread) => resolve({ body: { unread } }));
        })
      : { body: [{ id: 'opportunity', status: 'DETECTED' }] };
  const isAsked = async (times: number) => {
    while (asked.length < times) await act(() => new Promise((resolve) => setTimeout(resolve, 5)));
  };
  const leaveAndComeBack = async () => {
    await act(async () => navigation.navigate('OrderStatus', { orderId: 'order' }));
    await act(async () => navigation.goBack());
  };

  openScreen('MainTabs', Tabs);
  await isAsked(1);
  asked[0]!(2);
  await screen.findByText('2 à lire');
  await leaveAndComeBack();
  await isAsked(2);
  await leaveAndComeBack();
  await isAsked(3);
  asked[2]!(0);
  await screen.findByText('0 à lire');
  asked[1]!(2);
  await act(() => new Promise((resolve) => setTimeout(resolve, 50)));
  expect(screen.getByText('0 à lire')).toBeTruthy();
});
