import type { ReviewInvitation } from '@/api/conversations';
import type { CartLine } from '@/services/shop/cart';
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
  /** The commission program for which a cart is recommended, and the business in whose name. */
  recommendationProgramId?: string;
  recommendationIdentityId?: string;
};

/** The shop whose goods or services are ordered. */
interface Seller {
  businessId: string;
  businessName: string;
  certificationStatus: string | null;
}

export interface CommanderParams extends Seller {
  cartLines: CartLine[];
  /** Asked for once the goods are ordered. */
  pendingServiceLines?: CartLine[];
  /** The business that restocks with this order. */
  reapproFor?: Actor;
}

export interface DemanderCheckoutParams extends Seller {
  serviceLines: CartLine[];
}

export type ShopParams = {
  Boutique: BoutiqueParams;
  Commander: CommanderParams;
  DemanderCheckout: DemanderCheckoutParams;
  LeaveReview: ReviewInvitation;
  ExternalContentBrowser: {
    url: string;
    /** The link of an article: its opening is counted. */
    externalContentId?: string;
    provider?: string;
    /** A page on which money is paid. */
    payment?: boolean;
  };
  StartupBudgets: AnyParams;
  StartupBudgetAchat: AnyParams;
  BoutiqueManage: Actor;
  VisageBoutique: Actor;
  ReviewsManagement: Pick<Actor, 'businessId'>;
  Calendar: Actor;
};
