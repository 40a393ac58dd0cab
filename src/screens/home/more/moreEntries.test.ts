/*
 * Lists, for a handful of roles, the routes the menu shows, joined per section, so a section that
 * should be left out and a wrong order both fail the comparison.
 */
import type { Session } from '@/services/accounts/session';
import { shownSections } from './moreEntries';

/**
 * A case overrides only what it tests; the rest is a non-owner without permissions.
 */
const routes = (session: Partial<Session>) =>
  shownSections({ isOwner: false, permissions: [], ...session } as Session).map(({ entries }) =>
    entries.map(({ route }) => route).join(' '),
  );

test.each<[Partial<Session>, string[]]>([
  [
    { role: 'OWNER', isOwner: true },
    ['SalesHistory Quotes Debts ExpenseHistory', 'Catalogue Stock', 'AdviceCenter'],
  ],
  [{ role: 'CASHIER' }, ['SalesHistory Debts']],
  [{ role: 'ACCOUNTANT' }, ['SalesHistory Debts ExpenseHistory']],
  [{ role: 'SELLER', permissions: ['DEVIS_GERER'] }, ['SalesHistory Quotes Debts', 'Catalogue']],
  [{ role: 'DELIVERY' }, []],
])('%j sees %j', (session, expected) => {
  expect(routes(session)).toEqual(expected);
});
