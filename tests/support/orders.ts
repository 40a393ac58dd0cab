import type { NetworkOrder } from '@/api/orders';

/** An order for goods that was just placed, as the service gives it, with what a test is about. */
export const anOrder = (changes: Partial<NetworkOrder> = {}): NetworkOrder => ({
  id: 'order',
  business_id: 'shop',
  order_type: 'GOODS',
  is_reservation: false,
  payment_status: 'NON_PAYEE',
  paid_at: null,
  request_status: null,
  delivery_status: 'NON_DEMARREE',
  delivery_latitude: null,
  delivery_longitude: null,
  source_message_id: 'message',
  total_amount: 200,
  reservation_price: null,
  created_at: '2026-03-05T10:00:00.000Z',
  cancelled_at: null,
  cancelled_by: null,
  refund: null,
  refund_status: null,
  items: [{ article_name: 'Riz' }],
  ...changes,
});

/** The same of a service, booked with a deposit. */
export const aReservation = (changes: Partial<NetworkOrder> = {}): NetworkOrder =>
  anOrder({
    order_type: 'SERVICE',
    is_reservation: true,
    payment_status: 'RESERVATION_PAYEE',
    request_status: 'ACCEPTEE',
    delivery_status: null,
    reservation_price: 50,
    ...changes,
  });
