import type { QuotePdfData } from '@/services/documents/quotePdf';
import type { QuoteSupplier } from '@/services/quotes/quotes';
import type { AnyParams } from './any';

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
  unitPrice: number;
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

export interface QuoteResourceLinkParams extends Actor {
  /** The line whose suppliers are to be changed; absent to choose new resources. */
  manageSuppliersFor?: {
    lineKey: string;
    resourceName: string;
    quantity: number;
    suppliers: ResourceSupplier[];
  };
}

export type QuotesParams = {
  Quotes: AnyParams;
  QuoteForm: QuoteFormParams;
  QuoteDetail: Actor & { quoteId: string };
  QuoteResourceLink: QuoteResourceLinkParams;
  QuotePdfViewer: { quotePdfData: QuotePdfData };
};
