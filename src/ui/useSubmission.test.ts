import { act, renderHook } from '@testing-library/react-native';
import { useSubmission } from './useSubmission';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

/** A hook whose task ends when the test says so. */
function open(options?: Parameters<typeof useSubmission>[0]) {
  let end = (_failure?: Error) => {};
  const task = jest.fn(
    () =>
      new Promise<void>((resolve, reject) => (end = (failure) => (failure ? reject(failure) : resolve()))),
  );
  const { result } = renderHook(() => useSubmission(options));
  return {
    task,
    now: () => result.current,
    press: () => act(async () => void result.current.submit(task)),
    pass: (ms: number) => act(async () => void jest.advanceTimersByTime(ms)),
    end: (failure?: Error) => act(async () => end(failure)),
  };
}

test('what a customer waits for shows as busy only when it takes long, and runs once all the same', async () => {
  const sale = open({ isUrgent: true });
  await sale.press();
  await sale.pass(350);
  expect(sale.now().busy).toBe(false);
  await act(async () => sale.now().showError('Vérifiez.'));
  await sale.press();
  await sale.pass(100);
  expect(sale.now().busy).toBe(true);
  await sale.press();
  expect(sale.task).toHaveBeenCalledTimes(1);

  await sale.end(new Error('Plein.'));
  expect(sale.now()).toMatchObject({ busy: false, error: 'Plein.' });
  await sale.press();
  expect(sale.now()).toMatchObject({ busy: true, error: null });
  await sale.end();
  await sale.pass(1_000);
  expect(sale.now().busy).toBe(false);
  expect(sale.task).toHaveBeenCalledTimes(2);
});

test('anything else shows as busy at once', async () => {
  const form = open();
  await form.press();
  expect(form.now().busy).toBe(true);
  await form.end();
  expect(form.now().busy).toBe(false);
});
