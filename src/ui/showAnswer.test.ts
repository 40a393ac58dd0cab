import { act, renderHook } from '@testing-library/react-native';
import { useLatestAnswer } from './showAnswer';

/** A server that answers when, and in the order, that the test wants. */
function slowSearch() {
  const replies: Record<string, { resolve: (found: string) => void; reject: (failure: Error) => void }> = {};
  return {
    search: (query: string) =>
      new Promise<string>((resolve, reject) => {
        replies[query] = { resolve, reject };
      }),
    answer: (query: string) => act(async () => replies[query]!.resolve(`found ${query}`)),
    refuse: (query: string) => act(async () => replies[query]!.reject(new Error(query))),
  };
}

test('shows only what the last question was answered, and nothing once the screen is left', async () => {
  const server = slowSearch();
  const shown: string[] = [];
  const { result, unmount, rerender } = renderHook(useLatestAnswer);
  const ask = (query: string) =>
    result.current(
      server.search(query),
      (found) => shown.push(found),
      () => shown.push('failed'),
    );

  ask('r');
  rerender({});
  ask('ri');
  await server.answer('ri');
  await server.answer('r');
  expect(shown).toEqual(['found ri']);

  ask('riz');
  ask('rizz');
  await server.refuse('riz');
  await server.refuse('rizz');
  expect(shown).toEqual(['found ri', 'failed']);

  ask('sel');
  unmount();
  await server.answer('sel');
  expect(shown).toHaveLength(2);
});
