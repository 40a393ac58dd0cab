/*
 * Keeps the menu as a table of sections and entries and cuts it down to what one session may see.
 * An entry carries its own test, which looks either at the role alone or at the whole session.
 * `shownSections` runs these tests afresh on each call and builds new section objects, so the
 * table stays as it is. The order in the table is the order of the result.
 */
import type { TextKey } from '@/i18n/texts';
import { roleAllows } from '@/services/accounts/rolePermissions';
import { hasPermission, type Session } from '@/services/accounts/session';
import { icons } from '@/ui/icons';
import type { SwatchTone } from '@/ui/tokens';

type MoreRoute =
  'SalesHistory' | 'Quotes' | 'Debts' | 'ExpenseHistory' | 'Catalogue' | 'Stock' | 'AdviceCenter';

export interface MoreEntry {
  route: MoreRoute;
  label: TextKey;
  description?: TextKey;
  icon: string;
  tone: SwatchTone;
  /**
   * Used directly by `filter`, so it has to answer at once: a promise would count as true and show
   * the entry to everybody.
   */
  isShown: (session: Session) => boolean;
}

export interface MoreSection {
  title: TextKey;
  entries: MoreEntry[];
}

/**
 * Either right is enough, which is why a CASHIER and an ACCOUNTANT both get SalesHistory and
 * Debts, while a DELIVERY gets neither.
 */
const seesSales = ({ role }: Session) =>
  roleAllows(role, 'MAKE_SALE') || roleAllows(role, 'VIEW_FINANCIAL_REPORTS');

const SECTIONS: MoreSection[] = [
  {
    title: 'more.sectionSalesFinance',
    entries: [
      {
        route: 'SalesHistory',
        label: 'more.itemSalesLabel',
        icon: icons.receipt,
        tone: 'green',
        isShown: seesSales,
      },
      {
        route: 'Quotes',
        label: 'more.itemQuotesLabel',
        icon: icons.document,
        tone: 'orange',
        // Asks the session rather than the role, so a permission given to one person counts: a
        // SELLER with DEVIS_GERER gets Quotes.
        isShown: (session) => hasPermission(session, 'DEVIS_GERER'),
      },
      { route: 'Debts', label: 'more.itemDebtsLabel', icon: icons.alert, tone: 'red', isShown: seesSales },
      {
        route: 'ExpenseHistory',
        label: 'more.itemExpenseHistoryLabel',
        icon: icons.arrowDown,
        tone: 'amber',
        isShown: ({ role }) => roleAllows(role, 'MANAGE_EXPENSES'),
      },
    ],
  },
  {
    title: 'more.sectionCatalogue',
    entries: [
      {
        route: 'Catalogue',
        label: 'more.itemCatalogueLabel',
        icon: icons.box,
        tone: 'green',
        isShown: ({ role }) => roleAllows(role, 'VIEW_CATALOGUE'),
      },
      {
        route: 'Stock',
        label: 'more.itemStockLabel',
        icon: icons.bars,
        tone: 'orange',
        // Asks for more than Catalogue does: the SELLER in the tests gets Catalogue without Stock.
        isShown: ({ role }) => roleAllows(role, 'EDIT_CATALOGUE'),
      },
    ],
  },
  {
    title: 'more.sectionHelp',
    entries: [
      {
        route: 'AdviceCenter',
        label: 'more.itemAdviceLabel',
        description: 'more.itemAdviceDescription',
        icon: icons.star,
        tone: 'amber',
        isShown: (session) => hasPermission(session, 'CONSEIL_GERER'),
      },
    ],
  },
];

/** What the session may open; a section without entries is left out. */
export const shownSections = (session: Session): MoreSection[] =>
  SECTIONS.map(({ title, entries }) => ({
    title,
    entries: entries.filter((entry) => entry.isShown(session)),
  })).filter(({ entries }) => entries.length > 0);
