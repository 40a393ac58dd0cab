import { act, screen } from '@testing-library/react-native';
import { noteReceived } from '@/sync/receivedRecords';
import { openScreen } from '../../../../tests/support/screen';
import { SignInFrame } from './SignInFrame';

test('a long sign-in says how many records have come, those of an earlier one aside', () => {
  noteReceived(500);
  openScreen('LoginPseudo', () => (
    <SignInFrame head={null} error={null} button={{ label: 'Se connecter', onPress: () => {}, busy: true }}>
      {null}
    </SignInFrame>
  ));
  expect(screen.queryByText(/reçus/)).toBeNull();
  act(() => noteReceived(600));
  act(() => noteReceived(700));
  expect(screen.getByText(/^1\s300 enregistrements reçus$/)).toBeTruthy();
});
