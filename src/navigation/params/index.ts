import type { AccountsParams } from './accounts';
import type { CatalogueParams } from './catalogue';
import type { HomeParams } from './home';
import type { KingdomParams } from './kingdom';
import type { NetworkParams } from './network';
import type { OffersParams } from './offers';
import type { ProfileParams } from './profile';
import type { QuotesParams } from './quotes';
import type { SalesParams } from './sales';
import type { ShopParams } from './shop';
import type { WalletParams } from './wallet';

export type { MainTabParams } from './home';

/** The parameters of each route. */
export type RootParams = AccountsParams &
  HomeParams &
  CatalogueParams &
  SalesParams &
  QuotesParams &
  ProfileParams &
  NetworkParams &
  ShopParams &
  OffersParams &
  WalletParams &
  KingdomParams;

export type RouteName = keyof RootParams;
