import { computePriceFigures } from './fairPrice';

const figures = (price: number, unitCost: number, operationalCost: number, minimumRate = 0.15) =>
  computePriceFigures({ price, unitCost, operationalCost, minimumRate });

test('a price that leaves too little, and the one that leaves enough', () => {
  expect(figures(800, 600, 150)).toEqual({
    fullCost: 750,
    simpleMargin: { amount: 200, rate: 0.25, isSufficient: true },
    fullMargin: { amount: 50, rate: 0.0625, isSufficient: false },
    fairPrice: 882,
  });
});

test.each([
  ['rounded down, still enough once applied', 882, 750, 0, 0.15, 882, true],
  ['exactly the minimum', 1000, 850, 0, 0.15, 1000, true],
  ['no price yet', 0, 1000, 200, 0.15, 1412, false],
  ['a rate that leaves nothing for the cost', 800, 600, 0, 1, null, false],
  ['a negative rate', 800, 600, 0, -0.1, null, true],
])('%s', (_, price, unitCost, operational, rate, fairPrice, isSufficient) => {
  const { fullMargin, ...rest } = figures(price, unitCost, operational, rate);
  expect([rest.fairPrice, fullMargin.isSufficient]).toEqual([fairPrice, isSufficient]);
  // Nothing that is left after all costs can be missing before them.
  if (isSufficient) expect(rest.simpleMargin.isSufficient).toBe(true);
});

test.each([
  ['F, which has none', false, 1.2, 1],
  ['cedis', true, 1.2, 1.41],
  ['cedis, less than half of one', true, 0.3, 0.35],
  ['naira, by the hundred', true, 1200, 1412],
])('cents count in a small price: %s', (_, hasCents, unitCost, fairPrice) => {
  const cost = { unitCost, operationalCost: 0, minimumRate: 0.15, hasCents };
  expect(computePriceFigures({ ...cost, price: 1 }).fairPrice).toBe(fairPrice);
  // Whoever has taken it is asked for nothing more.
  expect(computePriceFigures({ ...cost, price: fairPrice }).fullMargin.isSufficient).toBe(true);
});
