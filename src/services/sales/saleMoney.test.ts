import { type ChangeHandling, settle } from './saleMoney';

const cash = (amount: number) => ({ amount, method: 'CASH' as const });
const mobile = (amount: number) => ({ amount, method: 'MOBILE_MONEY' as const });

test.each<{
  name: string;
  total: number;
  received: ReturnType<typeof cash | typeof mobile>[];
  handling?: ChangeHandling;
  expected: { paid: number; debt: number; changeDue: number };
  kept: number[];
}>([
  {
    name: 'exact',
    total: 500,
    received: [cash(500)],
    expected: { paid: 500, debt: 0, changeDue: 0 },
    kept: [500],
  },
  {
    name: 'short',
    total: 5000,
    received: [cash(3000)],
    expected: { paid: 3000, debt: 2000, changeDue: 0 },
    kept: [3000],
  },
  {
    name: 'nothing received',
    total: 700,
    received: [],
    expected: { paid: 0, debt: 700, changeDue: 0 },
    kept: [],
  },
  {
    name: 'cents',
    total: 3 * 2.2,
    received: [cash(6.6)],
    expected: { paid: 6.6, debt: 0, changeDue: 0 },
    kept: [6.6],
  },
  {
    name: 'half a cent, paid as it is shown',
    total: 3 * 0.125,
    received: [cash(0.38)],
    expected: { paid: 0.38, debt: 0, changeDue: 0 },
    kept: [0.38],
  },
  {
    name: 'cents split over payments',
    total: 0.3,
    received: [cash(0.1), mobile(0.2)],
    handling: 'TO_RETURN_LATER',
    expected: { paid: 0.3, debt: 0, changeDue: 0 },
    kept: [0.1, 0.2],
  },
  {
    name: 'change handed back',
    total: 10_000,
    received: [cash(8000), mobile(4000)],
    handling: 'RETURNED_IMMEDIATELY',
    expected: { paid: 10_000, debt: 0, changeDue: 0 },
    kept: [8000 * (10 / 12), 4000 * (10 / 12)],
  },
  {
    name: 'change owed',
    total: 10_000,
    received: [cash(8000), mobile(4000)],
    handling: 'TO_RETURN_LATER',
    expected: { paid: 10_000, debt: 0, changeDue: 2000 },
    kept: [8000, 4000],
  },
  {
    name: 'a payment of nothing',
    total: 500,
    received: [cash(0), mobile(500)],
    expected: { paid: 500, debt: 0, changeDue: 0 },
    kept: [500],
  },
])('$name: what is paid, owed and kept', ({ total, received, handling, expected, kept }) => {
  const settlement = settle(total, received, handling);
  expect(settlement).toMatchObject(expected);
  expect(settlement.kept).toHaveLength(kept.length);
  settlement.kept.forEach((payment, index) => {
    expect(payment.amount).toBeCloseTo(kept[index]!, 6);
  });
});
