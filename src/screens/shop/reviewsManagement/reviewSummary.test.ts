import { summarise } from './reviewSummary';

const rated = (...ratings: number[]) => ratings.map((rating, index) => ({ id: String(index), rating }));

test.each([
  [[5, 4, 4, 4], '4,3'],
  [[5, 4, 4], '4,3'],
  [[1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 2], '1,1'],
  [[5], '5,0'],
  [[], '–'],
])('the average of %p is %s', (ratings, average) => {
  expect(summarise(rated(...ratings)).average).toBe(average);
});

test('the bars show the share of each rating', () => {
  expect(summarise(rated(5, 4, 4, 4)).shares.map(({ share }) => share)).toEqual([0.25, 0.75, 0, 0, 0]);
});
