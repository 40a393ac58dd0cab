/*
 * Checks that callers under one key share a run in progress, that a silent run is given up after
 * ten minutes, and that one which reports progress is not. The length of `ends` tells how often
 * work was started, and calling an entry ends that piece of work by hand.
 */
import { shareRun, whenOver } from './sharedRun';

/** Work that ends when the test says so. */
function makeWork() {
  const ends: ((result: string) => void)[] = [];
  return { ends, start: () => new Promise<string>((end) => ends.push(end)) };
}

afterEach(() => jest.restoreAllMocks());

test('who comes while the work runs gets its result; who comes later starts it anew', async () => {
  const { ends, start } = makeWork();
  const [first, second, other] = [shareRun('a', start), shareRun('a', start), shareRun('b', start)];
  expect(ends).toHaveLength(2);
  ends[0]!('one');
  ends[1]!('two');
  expect(await Promise.all([first, second, other])).toEqual(['one', 'one', 'two']);
  const failed = shareRun('a', () => Promise.reject(new Error('no line')));
  await expect(failed).rejects.toThrow('no line');
  // A failure frees the key as well, so this starts a third piece of work. Nothing ends it and its
  // run stays registered, which is why the other tests use keys of their own.
  void shareRun('a', start);
  expect(ends).toHaveLength(3);
});

test('work that is stuck for ten minutes holds nobody up, and its late end leaves the new run alone', async () => {
  const { ends, start } = makeWork();
  const now = jest.spyOn(performance, 'now').mockReturnValue(0);
  const stuck = shareRun('c', start);
  // At exactly ten minutes no time is left, so the next call already starts anew.
  now.mockReturnValue(10 * 60_000);
  const fresh = shareRun('c', start);
  ends[0]!('late');
  expect(await stuck).toBe('late');
  // The stuck run has ended by now. Had it removed the entry of the fresh run under the same key,
  // this call would start a third run instead of joining.
  const joined = shareRun('c', start);
  expect(ends).toHaveLength(2);
  ends[1]!('fresh');
  expect(await Promise.all([fresh, joined])).toEqual(['fresh', 'fresh']);
});

test('work that says that it gets on is waited for, however long it takes', async () => {
  jest.useFakeTimers();
  const { ends, start } = makeWork();
  let getsOn = () => {};
  const work = (tell: () => void) => {
    getsOn = tell;
    return start();
  };
  const long = shareRun('d', work);
  let isOver = false;
  const over = whenOver('d').then(() => {
    isOver = true;
  });
  for (let minute = 0; minute < 30; minute++) {
    await jest.advanceTimersByTimeAsync(60_000);
    // Each report moves the limit to ten minutes from now. Without it `whenOver` would give up
    // after the tenth of these thirty minutes.
    getsOn();
  }
  const joined = shareRun('d', work);
  expect([ends.length, isOver]).toEqual([1, false]);
  ends[0]!('all');
  jest.useRealTimers();
  expect(await Promise.all([long, joined, over])).toEqual(['all', 'all', undefined]);
});
