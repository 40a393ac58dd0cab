import { renderHook } from '@testing-library/react-native';
import { useSubmitGuard } from './useSubmitGuard';

test('drops a second submission while the first runs, and takes the next one after a failure', async () => {
  const { result, rerender } = renderHook(useSubmitGuard);
  const guard = result.current;
  let fail = (_: Error) => {};
  const first = guard(
    () =>
      new Promise((_, reject) => {
        fail = reject;
      }),
  );
  const second = jest.fn(async () => {});

  rerender({});
  await result.current(second);
  expect(second).not.toHaveBeenCalled();

  fail(new Error('Stock insuffisant.'));
  await expect(first).rejects.toThrow('Stock insuffisant.');
  await guard(second);
  expect(second).toHaveBeenCalledTimes(1);
});
