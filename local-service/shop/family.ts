/*
 * Gathers what the service does for online shops into one Family object with three hooks: one for
 * the tables, one for the paths and one for demo data. Each hook hands the same database on to the
 * neighbouring modules, which hold the actual work, so a new shop module takes effect once it is
 * called from the hooks it needs. Two public paths are written out here. They hang on anyone
 * instead of a signed-in caller, so their handlers take no user id and answer from the lookups in
 * publicShop alone.
 */
import type { PublicBoutique, PublicQuote } from '@/api/shop';
import type { Family } from '../family';
import { refuse } from '../refusals';
import { addAvailabilityPaths } from './availability';
import { addCalendarPaths } from './calendar';
import { addContentOpenPaths, createContentOpensTable } from './contentOpens';
import { dressShops } from './demo';
import { addDetailPaths, createDetailsTable } from './orderDetails';
import { addOrderPaths } from './orderPaths';
import { addOrderReceiptPaths, createOrderReceiptTable } from './orderReceipts';
import { createOrderTables } from './orders';
import { indexSalesByMessage } from './paidAtTill';
import { describeQuote, describeShop, findOpenShop } from './publicShop';
import { addPurchasePaths } from './purchases';
import { addRecommendationPaths, createRecommendationTable } from './recommendations';
import { addReviewDemo } from './reviewDemo';
import { addReviewPaths, createReviewTable } from './reviews';
import { addBudgetPaths, createBudgetTables } from './startupBudgets';
import { addStartupDemo } from './startupDemo';

/** Online shops, orders and reservations. */
export const shop: Family = {
  createTables(db) {
    createOrderTables(db);
    indexSalesByMessage(db);
    createBudgetTables(db);
    createRecommendationTable(db);
    createReviewTable(db);
    createContentOpensTable(db);
    createDetailsTable(db);
    createOrderReceiptTable(db);
  },
  addPaths(paths, db) {
    addOrderPaths(paths, db);
    addRecommendationPaths(paths, db);
    addReviewPaths(paths, db);
    addContentOpenPaths(paths, db);
    addCalendarPaths(paths, db);
    addAvailabilityPaths(paths, db);
    addDetailPaths(paths, db);
    addPurchasePaths(paths, db);
    addBudgetPaths(paths, db);
    addOrderReceiptPaths(paths, db);
    const { anyone } = paths;
    // Whatever makes findOpenShop come back empty ends in the same 404, so a visitor can't tell a
    // slug that was never used from a shop that has closed.
    anyone.get<PublicBoutique>('/boutique/:slug/data', ({ param, origin }) => {
      const business = findOpenShop(db, param('slug'));
      if (!business) throw refuse(404, "Cette boutique n'existe pas ou n'est plus active.");
      return describeShop(db, business, origin);
    });
    // An id that describeQuote has nothing for must stop here, since the reply type promises a
    // quote.
    anyone.get<{ quote: PublicQuote }>('/boutique/quote/:id', ({ param }) => {
      const quote = describeQuote(db, param('id'));
      if (!quote) throw refuse(404, "Ce devis n'est plus publié.");
      return { quote };
    });
  },
  addDemo(db, demo) {
    dressShops(db);
    addReviewDemo(db, demo);
    addStartupDemo(db, demo);
  },
};
