import type { ReviewInvitation } from '@/api/conversations';
import type { AnyParams } from './any';

/** A business, and who acts for it. */
interface Actor {
  businessId: string;
  userId: string;
}

export type BoutiqueParams = {
  slug: string;
  /** The link of a recommended cart. */
  recToken?: string;
  /** The article whose sheet opens at once. */
  openDetailArticleId?: string;
  /** An article on offer: it joins the cart once, at this price. */
  promoArticleId?: string;
  promoPrice?: number;
  /** Whose restocking the order is. */
  reapproFor?: Actor;
  /** Whose quote the cart is for. */
  resourceLinkFor?: Actor;
  /** The article for which a supplier is being chosen. */
  linkArticleFor?: Actor & { articleId: string; articleName: string };
};

export type ShopParams = {
  Boutique: BoutiqueParams;
  Commander: AnyParams;
  DemanderCheckout: AnyParams;
  LeaveReview: ReviewInvitation;
  ExternalContentBrowser: { url: string };
  StartupBudgets: AnyParams;
  StartupBudgetAchat: AnyParams;
  BoutiqueManage: AnyParams;
  VisageBoutique: AnyParams;
  ReviewsManagement: AnyParams;
  Calendar: AnyParams;
};
