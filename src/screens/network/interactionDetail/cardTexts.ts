import type { MessageCardData } from '@/api/conversations';
import type { NetworkOrder } from '@/api/orders';
import { hhmm } from './messages';

const number = new Intl.NumberFormat('fr-FR', { maximumFractionDigits: 3 });

/** An amount on a card: in F CFA and written the French way, whatever the business's currency. */
export const money = (amount: number): string => `${number.format(amount)} FCFA`;

export type BadgeTone = 'green' | 'amber' | 'solid' | 'red';

export interface BadgeText {
  label: string;
  tone: BadgeTone;
  check?: boolean;
}

type CardOf<Kind> = Extract<MessageCardData, { kind: Kind }>;

/** How the payment of an order stands; nothing as long as its record has not been read. */
export function orderBadge(
  { mode }: Pick<CardOf<'ORDER'>, 'mode'>,
  order: Pick<NetworkOrder, 'payment_status' | 'paid_at'> | undefined,
  sentAt: string,
): BadgeText | null {
  if (!order) return null;
  if (order.payment_status === 'PAYEE') {
    return { label: `Payée · ${hhmm(order.paid_at ?? sentAt)}`, tone: 'green', check: true };
  }
  if (order.payment_status === 'RESERVATION_PAYEE') {
    return { label: 'Acompte payé', tone: 'green', check: true };
  }
  return { label: mode === 'ONLINE' ? 'Paiement en cours' : 'À payer', tone: 'amber' };
}

export const totalLabel = (order: Pick<NetworkOrder, 'payment_status'> | undefined, isMine: boolean) => {
  if (order?.payment_status === 'PAYEE') return 'Total payé';
  return isMine ? 'Total à payer' : 'Total à encaisser';
};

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
