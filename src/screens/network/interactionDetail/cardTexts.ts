// biome-ignore-all lint/plugin: buyer and seller read the same card, in French and in the seller's currency.
import type { CardLine, MessageCardData } from '@/api/conversations';
import type { NetworkOrder, OrderRequestStatus } from '@/api/orders';
import { countsInF } from '@/services/shop/money';
import { getCost, getLeftToPay, isCancelled } from '@/services/shop/orderState';
import { formatAmount } from '@/ui/format';
import { hhmm } from './messages';

const number = new Intl.NumberFormat('fr-FR', { maximumFractionDigits: 3 });

/** An amount on a card: written the French way, in F CFA unless the seller counts in something else. */
export const money = (amount: number, currency?: string | null): string =>
  countsInF(currency) ? `${number.format(amount)} FCFA` : formatAmount(amount, currency!);

export type BadgeTone = 'green' | 'amber' | 'solid' | 'red';

export interface BadgeText {
  label: string;
  tone: BadgeTone;
  check?: boolean;
}

type CardOf<Kind> = Extract<MessageCardData, { kind: Kind }>;

/** What a card reads of its order. */
export type OrderOnCard = Pick<NetworkOrder, 'payment_status' | 'paid_at'> & Partial<NetworkOrder>;

/** How the payment of an order stands; nothing as long as its record has not been read. */
export function orderBadge(
  { mode }: Pick<CardOf<'ORDER'>, 'mode'>,
  order: OrderOnCard | undefined,
  sentAt: string,
): BadgeText | null {
  if (!order) return null;
  if (isCancelled(order)) return { label: 'Annulée', tone: 'red' };
  if (order.payment_status === 'PAYEE') {
    return { label: `Payée · ${hhmm(order.paid_at ?? sentAt)}`, tone: 'green', check: true };
  }
  if (order.payment_status === 'RESERVATION_PAYEE') {
    return { label: 'Acompte payé', tone: 'green', check: true };
  }
  return { label: mode === 'ONLINE' ? 'Paiement en cours' : 'À payer', tone: 'amber' };
}

const SERVICE_STEPS: Partial<Record<OrderRequestStatus, BadgeText>> = {
  ACCEPTEE: { label: 'Demande acceptée', tone: 'green' },
  EN_COURS: { label: 'Service en cours', tone: 'green' },
  RENDU: { label: 'Service rendu', tone: 'solid' },
};

/** How far a requested service is. Nobody accepts a booking: its deposit has. */
export function serviceBadge(order: OrderOnCard | undefined): BadgeText | null {
  if (order?.order_type !== 'SERVICE' || !order.request_status || isCancelled(order)) return null;
  if (order.is_reservation && order.request_status === 'ACCEPTEE') return null;
  return SERVICE_STEPS[order.request_status] ?? null;
}

const totalLabel = (order: OrderOnCard | undefined, isMine: boolean): string => {
  if (order && isCancelled(order)) return 'Total';
  if (order?.payment_status === 'PAYEE') return 'Total payé';
  return isMine ? 'Total à payer' : 'Total à encaisser';
};

/** The lines and the total of an order: as it was placed, until the seller's till has sold something for it. */
export function orderedGoods(
  card: Pick<CardOf<'ORDER'>, 'lines' | 'total'>,
  order: OrderOnCard | undefined,
  isMine: boolean,
): { lines: CardLine[]; label: string; amount: number } {
  const priced = order && { ...order, total_amount: card.total };
  const isOpen = priced && priced.payment_status !== 'PAYEE' && !isCancelled(priced);
  return {
    lines: order?.sold_lines?.length
      ? order.sold_lines.map(({ article_name: name, quantity, unit_price }) => ({
          name,
          quantity,
          amount: quantity * unit_price,
        }))
      : card.lines,
    label: totalLabel(order, isMine),
    amount: !priced ? card.total : isOpen ? getLeftToPay(priced) : getCost(priced),
  };
}

/** What a card about the way of an order says, or about its failed payment. */
export function progressTexts(
  card: CardOf<'DELIVERY_STARTED' | 'DELIVERED' | 'PAYMENT_FAILED'>,
  sentAt: string,
): { title: string; badge: BadgeText; note: string } {
  switch (card.kind) {
    case 'DELIVERY_STARTED':
      return {
        title: 'Commande en route',
        badge: { label: `En livraison · ${hhmm(sentAt)}`, tone: 'green' },
        note: `Livreur : ${card.businessName}`,
      };
    case 'DELIVERED':
      return {
        title: 'Commande livrée',
        badge: { label: `Livrée · ${hhmm(sentAt)}`, tone: 'solid' },
        note: `Merci d'avoir commandé chez ${card.businessName}`,
      };
    case 'PAYMENT_FAILED':
      return {
        title: 'Paiement non abouti',
        badge: { label: 'Non payée', tone: 'red' },
        note: 'Aucun montant débité. Le client peut réessayer.',
      };
  }
}
