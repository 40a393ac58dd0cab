import type { OpenDebtRow } from '@/services/sales/debts';
import { filterDebts } from './debts';

const debt = (customer_name: string, customer_phone: string | null, remaining_amount: number) =>
  ({
    customer_name,
    customer_phone,
    remaining_amount,
    articles_summary: `Riz de ${customer_name}`,
    created_at: new Date().toISOString(),
  }) as OpenDebtRow;

const debts = [
  debt('Élodie', '+2290190112233', 15_000),
  debt('Kofi', null, 12.5),
  debt('Awa', '+22897445566', 190),
];

test.each([
  ['', ['Élodie', 'Kofi', 'Awa']],
  ['elo', ['Élodie']],
  ['riz de k', ['Kofi']],
  ['15 000', ['Élodie']],
  ['15\u202f000', ['Élodie']],
  ['1', ['Élodie', 'Kofi', 'Awa']],
  ['12,50', ['Kofi']],
  ['5000', []],
  ['01 90 11', ['Élodie']],
  ['0190', ['Élodie']],
  ['2 sacs', []],
])('"%s" finds %j', (search, names) => {
  expect(filterDebts(debts, { search, period: 'ALL' }).map((found) => found.customer_name)).toEqual(names);
});
