import type { AnyParams } from './any';

export type ShopParams = {
  Boutique: { slug: string };
  Commander: AnyParams;
  DemanderCheckout: AnyParams;
  LeaveReview: AnyParams;
  ExternalContentBrowser: AnyParams;
  StartupBudgets: AnyParams;
  StartupBudgetAchat: AnyParams;
  BoutiqueManage: AnyParams;
  VisageBoutique: AnyParams;
  ReviewsManagement: AnyParams;
  Calendar: AnyParams;
};
