/*
 * Checks which outcome each kind of search ends in, and how often the phone is asked to look. The
 * location library is replaced: `putPhone` sets the permission and the error of both searches,
 * then `findPosition` runs against it.
 */
import { Accuracy, getCurrentPositionAsync, requestForegroundPermissionsAsync } from 'expo-location';
import { findPosition } from './position';

jest.mock('expo-location', () => ({
  Accuracy: { Balanced: 3, BestForNavigation: 6 },
  getCurrentPositionAsync: jest.fn(),
  requestForegroundPermissionsAsync: jest.fn(),
}));

const search = jest.mocked(getCurrentPositionAsync);

/** How many metres the usual search and the one for the best place are off; null where the phone finds nothing. */
function putPhone(usual: number | null, best: number | null, allowed = 'fine') {
  const permission = { granted: allowed !== 'none', android: { accuracy: allowed } };
  jest.mocked(requestForegroundPermissionsAsync).mockResolvedValue(permission as never);
  // The reset also clears the counted calls, so each case starts from zero.
  search.mockReset().mockImplementation(async (options) => {
    const accuracy = options?.accuracy === Accuracy.BestForNavigation ? best : usual;
    if (accuracy === null) throw new Error('Current location is unavailable');
    // The latitude repeats the accuracy, so the point that comes back tells which search it was
    // taken from.
    return { coords: { latitude: accuracy, longitude: 1, accuracy } } as never;
  });
}

/**
 * What is wanted, the phone, the outcome with the latitude, and the number of searches. `exact`
 * with [900, 10] is over the limit of 200 m at first, so a second search gives `found 10`; with
 * `coarse` there is no second one.
 */
const cases: [Parameters<typeof findPosition>[0], Parameters<typeof putPhone>, string, number][] = [
  ['usual', [2000, 10], 'found 2000', 1],
  ['quick', [900, 10], 'rough 900', 1],
  ['exact', [100, 10], 'found 100', 1],
  ['exact', [900, 10], 'found 10', 2],
  ['exact', [900, 400], 'rough 400', 2],
  ['exact', [900, null], 'rough 900', 2],
  ['exact', [2000, 2000, 'coarse'], 'rough 2000', 1],
  ['exact', [0, 0, 'coarse'], 'rough 0', 1],
  ['exact', [null, 10], 'missing', 1],
  ['best', [100, 2000], 'rough 2000', 1],
  ['best', [100, 10, 'none'], 'refused', 0],
];
test.each(cases)(
  'the %s place of a phone that is off by %j m: %s',
  async (wanted, phone, expected, looks) => {
    putPhone(...phone);
    const fix = await findPosition(wanted);
    expect([
      'point' in fix ? `${fix.outcome} ${fix.point.latitude}` : fix.outcome,
      search.mock.calls.length,
    ]).toEqual([expected, looks]);
  },
);
