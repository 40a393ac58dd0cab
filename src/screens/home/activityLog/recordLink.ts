/*
 * Chooses the screen for an audit entry by its entity type and returns a function that goes there.
 * Nothing is opened until that function is called, so a caller can test for null first and offer
 * no link.
 */
import type { Navigation } from '@/navigation/useNavigation';
import type { AuditLogEntry } from '@/services/accounts/auditLog';

/** The way from an entry to the record that it is about, or null where there is none to show. */
export function recordLink(
  { entity_type: type, entity_id: id, new_data: data }: AuditLogEntry,
  person: { businessId: string; userId: string },
): ((navigation: Navigation) => void) | null {
  const saleId = data?.sale_id;
  const articleId = data?.article_id;
  switch (type) {
    case 'SALE':
      return ({ navigate }) => navigate('SaleDetail', { ...person, saleId: id });
    case 'CHANGE_DUE':
    case 'CUSTOMER_DEBT':
      // The entry's own id is not that of a sale, so the sale has to be named in the data; without
      // a string there, no link is given.
      return typeof saleId === 'string'
        ? ({ navigate }) => navigate('SaleDetail', { ...person, saleId })
        : null;
    case 'ARTICLE':
      return ({ navigate }) => navigate('Article', { ...person, articleId: id });
    case 'EXPENSE':
      return ({ navigate }) => navigate('ExpenseDetail', { ...person, expenseId: id });
    case 'CUSTOMER':
      return ({ navigate }) => navigate('ClientDetail', { ...person, customerId: id });
    case 'QUOTE':
      return ({ navigate }) => navigate('QuoteDetail', { ...person, quoteId: id });
    case 'STOCK_MOVEMENT':
      // A movement leads to the stock card of its article, under the same condition.
      return typeof articleId === 'string'
        ? ({ navigate }) => navigate('StockCard', { ...person, articleId })
        : null;
    case 'BUSINESS_SETTINGS':
      return ({ navigate }) => navigate('BusinessProfile', person);
    default:
      return null;
  }
}
