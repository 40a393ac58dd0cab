import type { ReviewInvitation } from '@/api/conversations';
import type { CartLine } from '@/services/shop/cart';

/** A business, and who acts for it. */
interface Actor {
  businessId: string;
  userId: string;
}

/** The business whose article an order restocks. */
interface Restocking extends Actor {
  articleId: string;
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
  reapproFor?: Restocking;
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
  /** In which the prices are, as far as the shop has named it. */
  currency?: string | null;
  /** The business that restocks with this order, and buys: whoever the user is in the network now. */
  reapproFor?: Restocking;
}

export interface CommanderParams extends Seller {
  cartLines: CartLine[];
  /** Asked for once the goods are ordered. */
  pendingServiceLines?: CartLine[];
}

export interface DemanderCheckoutParams extends Seller {
  serviceLines: CartLine[];
}

/** One resource of a service, bought out of the deposit that the customer has paid for it. */
export interface StartupBudgetAchatParams {
  /** The business that buys. */
  businessId: string;
  escrowId: string;
  /** The line of the quote that names the resource. */
  quoteItemId: string;
  resourceName: string;
  supplierBusinessId: string;
  supplierBusinessName: string;
  supplierArticleId: string;
  /** What was left of the deposit when the list was shown. */
  availableAmount: number;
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
  StartupBudgets: Pick<Actor, 'businessId'>;
  StartupBudgetAchat: StartupBudgetAchatParams;
  BoutiqueManage: Actor;
  VisageBoutique: Actor;
  ReviewsManagement: Pick<Actor, 'businessId'>;
  Calendar: Actor;
};
