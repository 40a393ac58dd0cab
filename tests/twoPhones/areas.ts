import type { Area } from './area';
import { catalogue, loadCatalogue } from './areas/catalogue';
import { expenses, loadExpenses } from './areas/expenses';
import { home, loadHome } from './areas/home';
import { kingdom, loadKingdom } from './areas/kingdom';
import { loadNetwork, network } from './areas/network';
import { loadOffers, offers } from './areas/offers';
import { loadOnlineSales, onlineSales } from './areas/onlineSales';
import { loadOwed, owed } from './areas/owed';
import { loadProfile, profile } from './areas/profile';
import { loadPurchases, purchases } from './areas/purchases';
import { loadQuotes, quotes } from './areas/quotes';
import { loadRestocking, restocking } from './areas/restocking';
import { loadSales, sales } from './areas/sales';
import { loadShop, shop } from './areas/shop';
import { loadShopKeeping, shopKeeping } from './areas/shopKeeping';
import { loadSimulator, simulator } from './areas/simulator';
import { loadTills, tills } from './areas/tills';
import { loadWallet, wallet } from './areas/wallet';

export const AREAS: readonly Area[] = [
  sales,
  owed,
  catalogue,
  restocking,
  profile,
  home,
  quotes,
  network,
  shop,
  purchases,
  shopKeeping,
  offers,
  wallet,
  kingdom,
  expenses,
  onlineSales,
  tills,
  simulator,
];

/** The services that the deeds use, as one phone's app has loaded them. */
export const loadServices = () => ({
  ...loadSales(),
  ...loadOwed(),
  ...loadCatalogue(),
  ...loadRestocking(),
  ...loadProfile(),
  ...loadHome(),
  ...loadQuotes(),
  ...loadNetwork(),
  ...loadShop(),
  ...loadPurchases(),
  ...loadShopKeeping(),
  ...loadOffers(),
  ...loadWallet(),
  ...loadKingdom(),
  ...loadExpenses(),
  ...loadOnlineSales(),
  ...loadTills(),
  ...loadSimulator(),
});
