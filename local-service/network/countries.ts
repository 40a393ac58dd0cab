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

export function findCountry(latitude: number, longitude: number): string | null {
  const distances = CITIES.map(
    ([country, lat, lng]) => [Math.hypot(lat - latitude, lng - longitude), country] as const,
  );
  const [distance, country] = distances.sort(([a], [b]) => a - b)[0]!;
  return distance < 5 ? country : null;
}
