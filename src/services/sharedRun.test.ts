import { shareRun } from './sharedRun';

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
  void shareRun('a', start);
  expect(ends).toHaveLength(3);
});

test('work that is stuck for ten minutes holds nobody up, and its late end leaves the new run alone', async () => {
  const { ends, start } = makeWork();
  const now = jest.spyOn(performance, 'now').mockReturnValue(0);
  const stuck = shareRun('c', start);
  now.mockReturnValue(10 * 60_000);
  const fresh = shareRun('c', start);
  ends[0]!('late');
  expect(await stuck).toBe('late');
  const joined = shareRun('c', start);
  expect(ends).toHaveLength(2);
  ends[1]!('fresh');
  expect(await Promise.all([fresh, joined])).toEqual(['fresh', 'fresh']);
});
