import { countsInF } from '@/services/shop/money';
import type { ServiceDatabase } from '../database';
import { findCommission, payCashback, payCommission } from '../kingdom/earnings';
import { findIdentity } from '../network/identities';
import { findRecord } from '../records';
import { refuse } from '../refusals';
import {
  type Account,
  accounts,
  balanceOf,
  type JournalShown,
  type Movement,
  paidBackTo,
  paidBy,
  post,
  split,
} from '../wallet/ledger';
import { articlesOf, contractOf, type Order } from './orders';

/** What the service keeps of all that is paid online. */
const COMMISSION = 0.05;

const accountOf = (db: ServiceDatabase, identityId: string): Account =>
  findIdentity(db, identityId)?.sourceType === 'BUSINESS'
    ? accounts.business(identityId)
    : accounts.wallet(identityId);

/** The entries by which the buyer of an order pays, and how that side is shown the movement. */
function paidByBuyer(db: ServiceDatabase, order: Order, amount: number, what: string): Movement {
  const seller = findIdentity(db, order.business_id)?.name ?? '';
  const account = accountOf(db, order.buyer_id);
  if (account === accounts.business(order.buyer_id)) {
    return {
      entries: [[account, -amount]],
      shown: { [account]: { kind: 'PURCHASE_OUT', filter: 'out', subject: seller } },
    };
  }
  return {
    entries: paidBy(db, order.buyer_id, amount),
    shown: {
      [account]: {
        title: what,
        counterpartyName: seller,
        trace: { headline: seller, lines: [{ label: 'Commande', value: `N° ${order.number}` }] },
      },
    },
  };
}

interface Earned {
  /** Where the money comes from; together the amount, below zero. */
  from: Movement;
  amount: number;
  /** What the seller's journal says beside the commission. */
  journal: Omit<JournalShown, 'filter'>;
}

/** Gives a seller what was paid online, less the service's part. Whoever else has a share in a sale gets it here. */
function creditSeller(db: ServiceDatabase, order: Order, { from, amount, journal }: Earned): void {
  const [commission, earned] = split(amount, [COMMISSION, 1 - COMMISSION]) as [number, number];
  const seller = accounts.business(order.business_id);
  const program = findCommission(db, order, { sale: amount, most: earned });
  const recommended = program?.amount ?? 0;
  post(db, {
    entries: [
      ...from.entries,
      [seller, earned - recommended],
      [accounts.service, commission],
      [accounts.onItsWay, recommended],
    ],
    shown: {
      ...from.shown,
      [seller]: {
        ...journal,
        filter: 'in',
        sorimoCommission: commission,
        sorimoRate: COMMISSION,
        ...(program && { programCommission: recommended }),
      },
    },
  });
  if (program) payCommission(db, order, program, { from: accounts.onItsWay, sale: amount });
}

/** Money is held in F alone: whoever counts in another currency is paid on delivery. */
export function checkTakesOnlinePayment(db: ServiceDatabase, sellerId: string): void {
  if (countsInF(findRecord(db, 'BUSINESS', sellerId)?.row.default_currency)) return;
  throw refuse(409, "Ce commerce n'est pas payé en ligne. Payez à la livraison.", { code: 'OTHER_CURRENCY' });
}

/** Goods are the seller's as soon as they are paid. */
export function settleGoods(db: ServiceDatabase, order: Order): void {
  const amount = order.total_amount;
  creditSeller(db, order, {
    from: paidByBuyer(db, order, amount, 'Achat en ligne'),
    amount,
    journal: { kind: 'ONLINE_SALE', gross: amount, subject: findIdentity(db, order.buyer_id)?.name },
  });
  payCashback(db, order);
}

/** The same for what a business buys out of the deposit of one of its reservations. */
export function settleFromBudget(db: ServiceDatabase, order: Order, escrowId: string): void {
  const amount = order.total_amount;
  creditSeller(db, order, {
    from: { entries: [[accounts.escrow(escrowId), -amount]] },
    amount,
    journal: { kind: 'ONLINE_SALE', gross: amount, subject: findIdentity(db, order.buyer_id)?.name },
  });
}

/** A deposit is nobody's until the service is rendered or the booking cancelled. */
export function holdDeposit(db: ServiceDatabase, order: Order): void {
  const amount = order.reservation_price ?? 0;
  const { entries, shown } = paidByBuyer(db, order, amount, 'Acompte de réservation');
  post(db, { entries: [...entries, [accounts.escrow(order.id), amount]], shown });
}

export const heldFor = (db: ServiceDatabase, orderId: string): number =>
  balanceOf(db, accounts.escrow(orderId));

interface Outcome {
  trigger: NonNullable<JournalShown['trigger']>;
  /** What goes back to the buyer. */
  refund: number;
  hoursLeft?: number;
}

/** Ends what is held for a reservation: one part goes back to the buyer, the rest to the seller. */
export function settleDeposit(
  db: ServiceDatabase,
  order: Order,
  { trigger, refund, hoursLeft }: Outcome,
): void {
  const held = heldFor(db, order.id);
  if (held === 0) return;
  const escrow = accounts.escrow(order.id);
  const buyer = accountOf(db, order.buyer_id);
  const back = Math.min(refund, held);
  if (back > 0)
    post(db, {
      entries:
        buyer === accounts.wallet(order.buyer_id)
          ? paidBackTo(db, order.buyer_id, { deposit: escrow, amount: back })
          : [
              [escrow, -back],
              [buyer, back],
            ],
      shown: refundShown(db, order, buyer, trigger),
    });

  const contract = contractOf(order);
  const rest = held - back;
  creditSeller(db, order, {
    from: { entries: [[escrow, -rest]] },
    amount: rest,
    journal: {
      kind: 'RESERVATION',
      trigger,
      subject: findIdentity(db, order.buyer_id)?.name,
      gross: order.reservation_price ?? 0,
      clientAmount: back,
      businessGross: rest,
      hoursLeft,
      contractAcceptedAt: contract?.acceptedAt,
      refundPercentage: contract?.refundPercentage,
      delayHours: contract?.delayHours,
    },
  });
}

function refundShown(
  db: ServiceDatabase,
  order: Order,
  buyer: Account,
  trigger: Outcome['trigger'],
): Movement['shown'] {
  const businessName = findIdentity(db, order.business_id)?.name ?? '';
  if (buyer === accounts.business(order.buyer_id)) {
    return { [buyer]: { kind: 'REFUND_IN', filter: 'in', subject: businessName } };
  }
  return {
    [buyer]: {
      title: 'Remboursement de réservation',
      counterpartyName: businessName,
      vault: {
        qualifiedSide: 'refund',
        articleName: articlesOf(order)[0]?.name,
        businessName,
        cancelledBy: trigger === 'BUSINESS_CANCEL' ? 'PROFESSIONAL' : 'CLIENT',
      },
    },
  };
}
