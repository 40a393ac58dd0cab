import { type ApiResult, post, read } from './client';
import type { ReviewInvitation } from './conversations';

// Ordering, booking and paying at once.

const orderPath = (orderId: string): string => `/orders/${encodeURIComponent(orderId)}`;

interface Bought {
  articleId: string;
  quantity: number;
}

/** The service's own price of an order that waits to be paid. */
export interface PricedOrder {
  orderId: string;
  interactionId: string;
  totalAmount: number;
}

/** `buyerIdentityId`: the business that buys; a person buys for themself without it. */
export const createOrderForImmediatePayment = (
  businessId: string,
  items: readonly Bought[],
  buyerIdentityId?: string,
): Promise<ApiResult<PricedOrder>> =>
  post('/payments/purchase/initiate', {
    businessId,
    phoneNumber: 'wallet',
    items,
    createOnly: true,
    buyerIdentityId,
  });

/** From the buyer's wallet or business balance. */
export const payOrderImmediately = (
  orderId: string,
  key: string,
): Promise<ApiResult<{ transactionId: string }>> => post(`${orderPath(orderId)}/pay-wallet`, {}, key);

export const checkPurchasePaymentStatus = (transactionId: string): Promise<ApiResult<{ status: string }>> =>
  read(`/payments/purchase/${encodeURIComponent(transactionId)}/status`);

/** How a service is booked and cancelled. */
export interface CancellationRules {
  /** Of the deposit, for who cancels less than `delayHours` before the appointment. */
  refundPercentage: number;
  delayHours: number;
  durationMinutes: number;
}

export const getArticleCancellationRules = (articleId: string): Promise<ApiResult<CancellationRules>> =>
  read(`/articles/${encodeURIComponent(articleId)}/cancellation-rules`);

export interface AcceptedTerms extends CancellationRules {
  depositAmount: number;
  totalAmount: number;
}

export interface ReservationOrder {
  businessId: string;
  serviceLines: Bought[];
  /** "2026-03-05" */
  requestedDate: string;
  /** "09:30"; null for a booking without an hour. */
  requestedTime: string | null;
  interactionId: string;
  customerName: string;
  customerPhone: string;
  acceptedTerms: AcceptedTerms;
  buyerIdentityId?: string;
}

/** Refused with the code "RULES_CHANGED" and the new `terms` when the seller has changed them. */
export const createReservationOrder = (
  reservation: ReservationOrder,
): Promise<ApiResult<{ orderId: string }>> => post('/orders/reservation/create', reservation);

export interface OrderReceipt {
  orderId: string;
  businessName: string;
  businessPhone: string | null;
  businessAddress: string | null;
  businessCity: string | null;
  logoUri: string | null;
  receiptNumber: string;
  saleNumber: string | null;
  saleId: string | null;
  boutiqueSlug: string | null;
  items: { articleId?: string; articleName: string; quantity: number; unitPrice: number }[];
  totalAmount: number;
  debtAmount: number;
  paymentStatus: string;
  buyerName: string | null;
  buyerPhone: string | null;
}

/** What a repaid debt adds. */
export interface DebtPart {
  amountPaid?: number;
  originalAmount?: number;
  totalRepaid?: number;
  remainingDue?: number;
  articlesSummary?: string;
  saleDateOrigin?: string;
  saleReceiptNumber?: string;
  debtStatus?: string;
}

/** `receiptType`: "DEBT" for a repaid debt, a sale otherwise. */
export const getOrderReceipt = (
  orderId: string,
): Promise<ApiResult<{ paid: boolean; receipt: OrderReceipt | null; receiptType: string | null }>> =>
  read(`${orderPath(orderId)}/receipt`);

/** Sent again with the same `key`, it stays one receipt. */
export const uploadOrderReceipt = (
  orderId: string,
  upload: {
    content: string;
    attachmentBase64: string;
    attachmentFileName: string;
    reviewData?: ReviewInvitation;
  },
  key: string,
): Promise<ApiResult> => post(`${orderPath(orderId)}/upload-receipt`, upload, key);

/** A deposit out of which a business may buy what the booked service needs. */
export interface StartupBudget {
  escrowId: string;
  serviceName: string | null;
  availableAmount: number;
  spentAmount: number;
  items: {
    /** Of the line of the quote. */
    id: string;
    name: string;
    quantity: number;
    suppliers: {
      linkId: string;
      supplierBusinessId: string;
      supplierBusinessName: string;
      supplierArticleId: string | null;
      supplierArticleLabel: string | null;
      /** "OUI", "NON"; anything else says that nobody knows. */
      availability: string;
    }[];
  }[];
}

export const getBusinessStartupBudgets = (
  businessId: string,
): Promise<ApiResult<{ budgets: StartupBudget[] }>> =>
  read(`/businesses/${encodeURIComponent(businessId)}/startup-budgets`, ['budgets']);

export const payStartupBudget = (
  orderId: string,
  budget: { escrowId: string; quoteItemId: string },
  key: string,
): Promise<ApiResult> => post(`${orderPath(orderId)}/pay-startup-budget`, budget, key);

/** What a business takes from its own shelf for a service. */
export const createStartupBudgetSelfSupplyOrder = (
  businessId: string,
  articleId: string,
  quantity: number,
): Promise<ApiResult<{ orderId: string }>> =>
  post('/orders/startup-budget-self-supply', { businessId, articleId, quantity });
