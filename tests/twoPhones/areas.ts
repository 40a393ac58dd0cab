/*
 * Gathers the areas of the business into one list, through which their deeds, closing deeds and
 * checks can be reached without knowing any single area. An area missing here takes no part
 * through the list.
 */
import type { Area } from './area';
import { articleTotals } from './areas/articleTotals';
import { bookings } from './areas/bookings';
import { catalogue } from './areas/catalogue';
import { doorstep } from './areas/doorstep';
import { expenses } from './areas/expenses';
import { home } from './areas/home';
import { kingdom } from './areas/kingdom';
import { network } from './areas/network';
import { offers } from './areas/offers';
import { onlineSales } from './areas/onlineSales';
import { owed } from './areas/owed';
import { profile } from './areas/profile';
import { purchases } from './areas/purchases';
import { quotes } from './areas/quotes';
import { restocking } from './areas/restocking';
import { sales } from './areas/sales';
import { shop } from './areas/shop';
import { shopKeeping } from './areas/shopKeeping';
import { simulator } from './areas/simulator';
import { tills } from './areas/tills';
import { wallet } from './areas/wallet';

/**
 * The order counts towards the end. The closing deed of bookings can still cancel sales, which
 * changes the totals that articleTotals compares, so a new area belongs above the remark near the
 * bottom.
 */
export const AREAS: readonly Area[] = [
  sales,
  owed,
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
  bookings,
  simulator,
  doorstep,
  // The evening's count comes after what the others still do.
  catalogue,
  articleTotals,
];
