import { accounts } from './accounts/family';
import { catalogue } from './catalogue/family';
import type { Family } from './family';
import { home } from './home/family';
import { kingdom } from './kingdom/family';
import { network } from './network/family';
import { offers } from './offers/family';
import { pictures } from './pictures';
import { profile } from './profile/family';
import { sales } from './sales/family';
import { shop } from './shop/family';
import { sync } from './sync/family';
import { wallet } from './wallet/family';

/** Where the first of two paths that both fit a request answers it. */
export const FAMILIES: readonly Family[] = [
  accounts,
  home,
  catalogue,
  sales,
  profile,
  network,
  shop,
  offers,
  wallet,
  kingdom,
  pictures,
  sync,
];
