import { CHARTER_FAMILIES, charterCounts } from './charter';

const LEVELS = ['refused', 'watch', 'encouraged'];

// Businesses are refused by these lists: one that lost an item, or has it at another level, misleads them.
it.each([
  ['agri', 3, 2, 0, 5],
  ['plastique', 2, 3, 0, 5],
  ['chimie', 3, 2, 0, 5],
  ['sante', 3, 2, 0, 5],
  ['alim', 3, 5, 1, 7],
  ['energie', 1, 3, 1, 4],
  ['nature', 2, 1, 1, 2],
  ['services', 2, 3, 0, 2],
])('"%s" has %i refused, %i watched and %i encouraged items, %i with an alternative', (id, ...counts) => {
  const family = CHARTER_FAMILIES.find((one) => one.id === id)!;
  const { refused, watch, encouraged } = charterCounts(family);
  const alternatives = family.items.filter((item) => item.alt);
  expect([refused, watch, encouraged, alternatives.length]).toEqual(counts);
  expect(alternatives.every((item) => item.level !== 'encouraged')).toBe(true);

  const levels = family.items.map((item) => LEVELS.indexOf(item.level));
  expect(levels).toEqual([...levels].sort());
  const lengths = family.items.map((item) => item.name.fr.length);
  expect(Math.min(...lengths)).toBeGreaterThanOrEqual(6);
  expect(Math.max(...lengths)).toBeLessThanOrEqual(74);
});
