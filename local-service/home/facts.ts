/*
 * Answers small questions from constants and, for the certification, from the stored business.
 * Rates, the margin setting and the country search go through `signedIn` first; the app version
 * and the certification status can be read without it.
 */
import { Hono } from 'hono';
import { APP_VERSION } from '@/api/config';
import { signedIn } from '../access';
import type { ServiceDatabase } from '../database';
import { findRecord } from '../records';
import { refuse } from '../refusals';

/** What one CFA franc is worth. */
const RATES = {
  XOF: 1,
  XAF: 1,
  EUR: 1 / 655.957,
  USD: 0.0018,
  GBP: 0.00133,
  NGN: 2.6,
  GHS: 0.0195,
  CAD: 0.0025,
  MAD: 0.0164,
};

/** One big city of each country around: the nearest one tells the country well enough. */
const CITIES: [country: string, latitude: number, longitude: number][] = [
  ['TG', 6.17, 1.23],
  ['TG', 9.55, 1.19],
  ['BJ', 6.37, 2.39],
  ['BJ', 9.34, 2.63],
  ['GH', 5.6, -0.19],
  ['GH', 9.4, -0.84],
  ['CI', 5.36, -4.01],
  ['CI', 7.69, -5.03],
  ['BF', 12.37, -1.52],
  ['ML', 12.64, -8.0],
  ['NE', 13.51, 2.11],
  ['NG', 6.52, 3.38],
  ['SN', 14.72, -17.47],
  ['GN', 9.64, -13.58],
];

/** What the service knows without belonging to anyone: versions, rates, places. */
export function factPaths(db: ServiceDatabase): Hono {
  const paths = new Hono();

  paths.get('/app-version', (c) => c.json({ latestVersion: APP_VERSION }));

  paths.get('/certification/:id/status', (c) => {
    const business = findRecord(db, 'BUSINESS', c.req.param('id'))?.row;
    // An unknown id is refused, while a known business without a status counts as `NONE`.
    if (!business) throw refuse(404, 'Commerce introuvable.');
    return c.json({
      certificationStatus: business.certification_status ?? 'NONE',
      certificationReviewedAt: business.certification_reviewed_at ?? null,
    });
  });

  paths.get('/currency/rates', (c) => {
    signedIn(db, c);
    return c.json({ rates: RATES });
  });

  paths.get('/settings/prix-juste', (c) => {
    signedIn(db, c);
    return c.json({ minMarginRate: 0.15 });
  });

  paths.post('/geocode/country', async (c) => {
    signedIn(db, c);
    const { latitude, longitude } = await c.req.json();
    return c.json({ countryCode: findCountry(latitude, longitude) });
  });

  return paths;
}

function findCountry(latitude: number, longitude: number): string | null {
  // Distances are in degrees on a flat grid, which is enough to compare neighbours.
  const distances = CITIES.map(
    ([country, lat, lng]) => [Math.hypot(lat - latitude, lng - longitude), country] as const,
  );
  // `map` made a new array, so sorting leaves `CITIES` in its order; it is never empty, so there
  // is a first.
  const [distance, country] = distances.sort(([a], [b]) => a - b)[0]!;
  // Further than 5 degrees from each city no country is given: 6.5, 1.0 is about 0.4 from the
  // nearest and gives `TG`, but 0, 0 is about 5.6 away and gives null.
  return distance < 5 ? country : null;
}
