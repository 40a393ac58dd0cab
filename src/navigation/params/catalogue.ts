import type { AnyParams } from './any';

/** One article, the business that sells it and the user who acts. */
type ArticleParams = { businessId: string; userId: string; articleId: string };

export type CatalogueParams = {
  Catalogue: AnyParams;
  Article: ArticleParams;
  ArticleBatch: ArticleParams;
  Stock: AnyParams;
  StockCard: ArticleParams;
  ReapproEntry: ArticleParams;
  /** `initialPeriod`: an `ExpensePeriod`. */
  ExpenseHistory: AnyParams;
  ExpenseDetail: { businessId: string; userId: string; expenseId: string };
};
