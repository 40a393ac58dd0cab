/*
 * Pages through 120 numbers, then narrows the filter to see that the list starts from its first
 * page again.
 */
import { act, renderHook } from '@testing-library/react-native';
import { useFilteredPages } from './useFilteredPages';

test('a list grows by 50 entries and begins again with each filter', () => {
  const numbers = Array.from({ length: 120 }, (_, index) => index);
  const { result } = renderHook(() =>
    useFilteredPages({ above: -1 }, ({ above }) => numbers.filter((number) => number > above)),
  );
  const drawn = () => [result.current.entries.length, result.current.remaining];
  expect(drawn()).toEqual([50, 70]);
  act(() => result.current.showMore());
  expect(drawn()).toEqual([100, 20]);
  act(() => result.current.showMore());
  expect(drawn()).toEqual([120, 0]);
  // Of 0 to 119, 110 are above 9: 50 are drawn and 60 remain, although all 120 were drawn before.
  act(() => result.current.setFilters({ above: 9 }));
  expect(drawn()).toEqual([50, 60]);
});
