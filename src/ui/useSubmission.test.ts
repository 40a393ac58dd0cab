import { act, renderHook, waitFor } from '@testing-library/react-native';
import { useEffect, useLayoutEffect } from 'react';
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

test('a task that ends just as it shows as busy holds the button until its outcome is shown', async () => {
  jest.useRealTimers();
  const held: boolean[] = [];
  let end = () => {};
  const { result } = renderHook(() => {
    const sale = useSubmission({ isUrgent: true });
    useLayoutEffect(() => {
      if (sale.busy) end();
    });
    useEffect(() => {
      if (sale.busy) held.push(sale.isRunning());
    });
    return sale;
  });
  void result.current.submit(() => new Promise<void>((resolve) => (end = resolve)));
  await waitFor(() => expect(held).toHaveLength(1));
  expect(held).toEqual([true]);
  await waitFor(() => expect(result.current.isRunning()).toBe(false));
});
