import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { type ConfirmRequest, SorimoConfirmProvider, useSorimoConfirm } from './confirm';

let confirm: (request: ConfirmRequest) => Promise<boolean>;

function Caller() {
  confirm = useSorimoConfirm();
  return null;
}

function ask(request: ConfirmRequest): Promise<boolean> {
  let answer: Promise<boolean> | undefined;
  act(() => {
    answer = confirm(request);
  });
  return answer!;
}

const deletion: ConfirmRequest = {
  tone: 'danger',
  title: 'Supprimer la note ?',
  confirmLabel: 'Supprimer',
  cancelLabel: 'Annuler',
};

beforeEach(() => {
  render(
    <SorimoConfirmProvider>
      <Caller />
    </SorimoConfirmProvider>,
  );
});

test.each([
  ['Supprimer', true],
  ['Annuler', false],
])('%s answers %p and closes the dialog', async (button, expected) => {
  const answer = ask(deletion);
  fireEvent.press(await screen.findByRole('button', { name: button }));
  expect(await answer).toBe(expected);
  expect(screen.queryByText(deletion.title)).toBeNull();
});

test('a request that another one replaces is answered with no', async () => {
  const first = ask(deletion);
  const second = ask({ title: 'Accès retiré', confirmLabel: 'OK' });
  expect(await first).toBe(false);
  expect(screen.queryByRole('button', { name: 'Annuler' })).toBeNull();
  fireEvent.press(screen.getByRole('button', { name: 'OK' }));
  expect(await second).toBe(true);
});

test('two rules that say the same leave nothing in the next question', () => {
  const rules = ['Tôt', 'Tard'].map((title) => ({ title, text: 'Remboursement' }));
  void ask({ ...deletion, rules });
  void ask({ ...deletion, rules: [{ text: 'Rien' }] });
  // What React has lost track of still stands on the phone, where no query finds it.
  const shown = JSON.stringify(screen.toJSON());
  expect(shown).toContain('Rien');
  expect(shown).not.toContain('Remboursement');
});

test('what must be read is closed by its button alone', async () => {
  const read = ask({ title: 'Accès retiré', confirmLabel: 'OK', mustBeRead: true });
  fireEvent(screen.getByText('Accès retiré'), 'requestClose');
  expect(await ask(deletion)).toBe(false);
  fireEvent.press(screen.getByRole('button', { name: 'OK' }));
  expect(await read).toBe(true);
});

test('a double tap answers one question, not the next', async () => {
  const tap = (name: string, timestamp: number) =>
    fireEvent.press(screen.getByRole('button', { name }), {
      nativeEvent: { timestamp, pageX: 180, pageY: 500 },
    });
  const deleted = ask(deletion);
  tap('Supprimer', 1000);
  expect(await deleted).toBe(true);

  const seen = ask({ title: 'Impossible de supprimer', confirmLabel: 'OK' });
  tap('OK', 1150);
  expect(screen.getByText('Impossible de supprimer')).toBeTruthy();

  tap('OK', 2000);
  expect(await seen).toBe(true);
});
