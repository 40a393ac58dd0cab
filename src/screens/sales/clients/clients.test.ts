import type { CustomerWithStats } from '@/services/sales/customers';
import { colorIndexOf, filterClients, maskToFirstAndLastTwo } from './clients';

test.each([
  ['+2290112345678', '01 •• •• •• 78'],
  ['97 11 22 33', '01 •• •• •• 33'],
  ['+22890112233', '22 •• •• •• 33'],
  ['+12345', '+12345'],
])('%s is shown as %s', (phoneNumber, shown) => {
  expect(maskToFirstAndLastTwo(phoneNumber)).toBe(shown);
});

const customer = (full_name: string, phone_number: string | null, currentDebt = 0, currentChangeDue = 0) =>
  ({ full_name, phone_number, currentDebt, currentChangeDue }) as CustomerWithStats;

const customers = [
  customer('Élodie', '+2290112345678', 500, 200),
  customer('Kofi', null),
  customer('Awa', '+22890112233', 0, 100),
];

test.each([
  [{ search: ' elo ', filter: 'ALL' }, ['Élodie']],
  [{ search: '2289', filter: 'ALL' }, ['Awa']],
  [{ search: '12 34', filter: 'ALL' }, ['Élodie']],
  [{ search: '', filter: 'DEBT' }, ['Élodie']],
  [{ search: '', filter: 'CHANGE' }, ['Élodie', 'Awa']],
  [{ search: '', filter: 'NONE' }, ['Kofi']],
] as const)('%j leaves %j', (filters, names) => {
  expect(filterClients(customers, filters).map(({ full_name }) => full_name)).toEqual(names);
});

test('the colour follows the name, however long it is', () => {
  expect(colorIndexOf('')).toBe('?'.charCodeAt(0));
  expect(colorIndexOf('Ab')).toBe(65 * 31 + 98);
  expect(colorIndexOf('A'.repeat(50))).toBeLessThan(2 ** 32);
});
