import type { QuotePdfData } from '@/services/documents/quotePdf';
import type { QuoteSupplier } from '@/services/quotes/quotes';

interface Actor {
  businessId: string;
  userId: string;
}

/** One network supplier of a quote's resource line. */
export interface ResourceSupplier extends QuoteSupplier {
  supplierBusinessName: string;
  supplierArticleId: string;
  supplierArticleLabel: string;
}

/** A resource line that was chosen on the network. */
export interface DraftResourceLine {
  resourceName: string;
  quantity: number;
  /** Null when the supplier names it in another currency. */
  unitPrice: number | null;
  suppliers: ResourceSupplier[];
}

export interface QuoteFormParams extends Actor {
  /** The quote to edit; absent for a new one. */
  quoteId?: string;
  prefillCustomerId?: string;
  prefillCustomerName?: string;
  prefillCustomerPhone?: string | null;
  /** What `QuoteResourceLink` returns: new lines, or the new suppliers of one. */
  draftResourceLines?: DraftResourceLine[];
  updatedSuppliersForLineKey?: string;
  updatedSuppliers?: ResourceSupplier[];
}

/** What was put into the cart of a supplier's shop. */
export interface ChosenSupplierCart {
  supplierBusinessId: string;
  supplierBusinessName: string;
  /** In which the supplier counts. */
  currency?: string | null;
  items: {
    supplierArticleId: string;
    supplierArticleLabel: string;
    unitPrice: number;
    packagingUnitLabel: string | null;
    quantity: number;
  }[];
}

export interface QuoteResourceLinkParams extends Actor {
  /** The article of a cart that gets one more supplier, and the screen that wants it. */
  addSupplierForCartItem?: {
    sourceArticleId: string;
    resourceName: string;
    quantity: number;
    returnToRouteKey: string;
  };
  /** What a shop, or the screen opened for one more supplier, returns. */
  chosenSupplierCart?: ChosenSupplierCart;
  mergedAlternateForCartItem?: { sourceArticleId: string; alternate: ResourceSupplier };
  /** The line whose suppliers are to be changed; absent to choose new resources. */
  manageSuppliersFor?: {
    lineKey: string;
    resourceName: string;
    quantity: number;
    suppliers: ResourceSupplier[];
  };
}

export type QuotesParams = {
  Quotes: undefined;
  QuoteForm: QuoteFormParams;
  QuoteDetail: Actor & { quoteId: string };
  QuoteResourceLink: QuoteResourceLinkParams;
  QuotePdfViewer: { quotePdfData: QuotePdfData };
};
