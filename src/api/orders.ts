import { type ApiResult, post, read } from './client';

/** What is ordered of one article of the seller. */
export interface OrderLine {
  articleId: string;
  quantity: number;
  unitPrice: number;
}

/** `RESERVATION_PAYEE`: only the deposit has been paid. */
export type OrderPaymentStatus = 'NON_PAYEE' | 'RESERVATION_PAYEE' | 'PAYEE';
/** How far a service is. */
export type OrderRequestStatus = 'DEMANDE' | 'ACCEPTEE' | 'EN_COURS' | 'RENDU' | 'ANNULEE';
/** How far goods are. */
export type OrderDeliveryStatus = 'NON_DEMARREE' | 'EN_COURS' | 'LIVREE';

/** One order, as both sides see it. */
export interface NetworkOrder {
  id: string;
  /** The seller. */
  business_id: string;
  order_type: 'GOODS' | 'SERVICE';
  /** A service booked with a deposit. */
  is_reservation: boolean;
  payment_status: OrderPaymentStatus;
  paid_at: string | null;
  request_status: OrderRequestStatus | null;
  delivery_status: OrderDeliveryStatus | null;
  delivery_latitude: number | null;
  delivery_longitude: number | null;
  /** The message of its conversation that holds it. */
  source_message_id: string | null;
  total_amount: number | null;
  /** The deposit. */
  reservation_price: number | null;
  created_at: string;
  cancelled_at: string | null;
  cancelled_by: 'CLIENT' | 'PROFESSIONAL' | null;
  /** `grossAmount`: what had been paid. */
  refund: { date: string; amount: number; grossAmount: number } | null;
  /** `PENDING` while a refund is owed. */
  refund_status: 'PENDING' | 'DONE' | null;
  items: { article_name: string }[];
  /** The seller's; F when it isn't named. */
  currency?: string | null;
  /** What the seller has had for it so far, a deposit included. */
  paid_amount?: number | null;
  /** What the seller's till has sold for it, which can differ from what was ordered. */
  sold_lines?: SoldLine[] | null;
}

/** An article of the seller, as it was sold. */
export interface SoldLine {
  article_id: string;
  article_name: string;
  quantity: number;
  unit_price: number;
}

const pathOf = (orderId: string): string => `/orders/${encodeURIComponent(orderId)}`;

export const getOrderById = (orderId: string): Promise<ApiResult<{ order: NetworkOrder }>> =>
  read(pathOf(orderId));

/** The order that was sent as a message. */
export const getOrderByMessage = (messageId: string): Promise<ApiResult<{ order: NetworkOrder }>> =>
  read(`/orders/by-message/${encodeURIComponent(messageId)}`);

export type OrderEventType =
  | 'DEMANDE_ACCEPTEE'
  | 'SERVICE_DEMARRE'
  | 'SERVICE_RENDU'
  | 'PAIEMENT_CONFIRME'
  | 'LIVRAISON_DEMARREE'
  | 'LIVRAISON_EFFECTUEE';

/** Oldest first; there may be types that the app does not know. */
export const getOrderEvents = (
  orderId: string,
): Promise<ApiResult<{ events: { event_type: OrderEventType | (string & {}); occurred_at: string }[] }>> =>
  read(`${pathOf(orderId)}/events`, ['events']);

/** The place is where the goods go. */
export const startDelivery = (
  orderId: string,
  latitude?: number,
  longitude?: number,
): Promise<ApiResult<{ deliveryStatus: OrderDeliveryStatus }>> =>
  post(`${pathOf(orderId)}/start-delivery`, { latitude, longitude });

export const completeDelivery = (
  orderId: string,
): Promise<ApiResult<{ deliveryStatus: OrderDeliveryStatus }>> =>
  post(`${pathOf(orderId)}/complete-delivery`);

type ServiceStep = Promise<ApiResult<{ requestStatus: OrderRequestStatus }>>;

export const acceptServiceRequest = (orderId: string): ServiceStep =>
  post(`${pathOf(orderId)}/accept-request`);
export const startService = (orderId: string): ServiceStep => post(`${pathOf(orderId)}/start-service`);
export const markServiceDone = (orderId: string): ServiceStep => post(`${pathOf(orderId)}/mark-service-done`);

export const cancelReservationOrder = (
  orderId: string,
  actor: 'CLIENT' | 'PROFESSIONAL',
  reason?: string,
): Promise<ApiResult> => post(`${pathOf(orderId)}/cancel-reservation`, { actor, reason });

/** What the customer accepted when booking. */
export interface ReservationContract {
  terms?: {
    economics: { deposit: number; total_price: number; remaining: number };
    services: { quantity: number; name: string }[];
    appointment: { date: string; time?: string; duration_minutes?: number };
    parties: { client: { name: string }; business: { name: string } };
  };
  /** Of the deposit, for who cancels less than `delayHours` before the appointment. */
  refundPercentage: number;
  delayHours: number;
  acceptedAt: string;
  reference?: string;
}

export const getReservationContract = (
  orderId: string,
): Promise<ApiResult<{ contract: ReservationContract | null }>> => read(`${pathOf(orderId)}/contract`);

/** What the seller has bought for a service out of its deposit. */
export interface StartupBudgetSpends {
  /** Whether the deposit is held for that. */
  active: boolean;
  /** Missing sums are 0. */
  availableAmount?: number;
  spentAmount?: number;
  /** An empty list may be left out. */
  spends?: {
    id: string;
    amount: number;
    supplierBusinessName: string;
    resourceName: string;
    createdAt: string;
  }[];
}

export const getStartupBudgetSpends = (orderId: string): Promise<ApiResult<StartupBudgetSpends>> =>
  read(`${pathOf(orderId)}/startup-budget-spends`, ['active']);
