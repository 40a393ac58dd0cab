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
  jest.useFakeTimers();
  render(
    <SorimoConfirmProvider>
      <Caller />
    </SorimoConfirmProvider>,
  );
});

afterEach(() => jest.useRealTimers());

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

test('what must be read is closed by its button alone', async () => {
  const read = ask({ title: 'Accès retiré', confirmLabel: 'OK', mustBeRead: true });
  fireEvent(screen.getByText('Accès retiré'), 'requestClose');
  expect(await ask(deletion)).toBe(false);
  fireEvent.press(screen.getByRole('button', { name: 'OK' }));
  expect(await read).toBe(true);
});

test('a double tap answers one question, not the next', async () => {
  const deleted = ask(deletion);
  fireEvent.press(screen.getByRole('button', { name: 'Supprimer' }));
  expect(await deleted).toBe(true);

  const seen = ask({ title: 'Impossible de supprimer', confirmLabel: 'OK' });
  jest.advanceTimersByTime(150);
  fireEvent.press(screen.getByRole('button', { name: 'OK' }));
  expect(screen.getByText('Impossible de supprimer')).toBeTruthy();

  jest.advanceTimersByTime(1000);
  fireEvent.press(screen.getByRole('button', { name: 'OK' }));
  expect(await seen).toBe(true);
});
