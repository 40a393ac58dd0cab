import type { ExpensePeriod } from '@/services/catalogue/expenses';

/** One article, the business that sells it and the user who acts. */
export type ArticleParams = { businessId: string; userId: string; articleId: string };

export type CatalogueParams = {
  /** `adds`: with the form for a new article. */
  Catalogue: { adds?: boolean } | undefined;
  Article: ArticleParams;
  ArticleBatch: ArticleParams;
  Stock: undefined;
  StockCard: ArticleParams;
  ReapproEntry: ArticleParams;
  ExpenseHistory: { initialPeriod?: ExpensePeriod } | undefined;
  ExpenseDetail: { businessId: string; userId: string; expenseId: string };
};
