/*
 * Maps the catalogue, stock and expense screens to their loaders, for the index to spread into the
 * full table. Two entries that concern restocking also name a right.
 */
import type { CatalogueParams } from '../params/catalogue';
import type { Routes } from './route';

export const catalogueRoutes: Routes<CatalogueParams> = {
  Catalogue: () => require('@/screens/catalogue/catalogue/CatalogueScreen').CatalogueScreen,
  Article: () => require('@/screens/catalogue/article/ArticleScreen').ArticleScreen,
  ArticleBatch: {
    right: 'REAPPRO_GERER',
    // The loader moves under `screen` when a right is named, and still runs only when called, so
    // reading `right` loads no screen code.
    screen: () => require('@/screens/catalogue/articleBatch/ArticleBatchScreen').ArticleBatchScreen,
  },
  Stock: () => require('@/screens/catalogue/stock/StockScreen').StockScreen,
  StockCard: () => require('@/screens/catalogue/stock/StockCardScreen').StockCardScreen,
  ReapproEntry: {
    right: 'REAPPRO_GERER',
    screen: () => require('@/screens/catalogue/reapproEntry/ReapproEntryScreen').ReapproEntryScreen,
  },
  ExpenseHistory: () =>
    require('@/screens/catalogue/expenseHistory/ExpenseHistoryScreen').ExpenseHistoryScreen,
  ExpenseDetail: () => require('@/screens/catalogue/expenseDetail/ExpenseDetailScreen').ExpenseDetailScreen,
};
