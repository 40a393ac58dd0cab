import { roundToCents } from '@/services/sales/saleMoney';
import { fmtF } from '@/ui/format';
import type { ServiceDatabase } from '../database';
import { findIdentity } from '../network/identities';
import { findRecord } from '../records';
import type { Order } from '../shop/orders';
import { articlesOf } from '../shop/orders';
import {
  type Account,
  accounts,
  type EarnedBy,
  type JournalShown,
  type Movement,
  post,
  type WalletShown,
} from '../wallet/ledger';
import { sponsorOf } from './codes';
import type { Program } from './programs';

// Who else earns by an order that is paid online: buyers and their sponsors out of the service's part, and whoever has
// recommended the goods out of the seller's.

/** Of the whole purchase, by how far the seller is certified. */
const CASHBACK: Record<string, number> = { CERTIFIED: 0.01, PENDING: 0.001 };
/** The buyer's share of it; the rest is their sponsor's. */
const BUYER_SHARE = 0.9;
/** What a member's sponsor has of a program's commission. */
const SPONSOR_SHARE = 0.1;

const isBusiness = (db: ServiceDatabase, id: string) => findIdentity(db, id)?.sourceType === 'BUSINESS';
const nameOf = (db: ServiceDatabase, id: string): string => findIdentity(db, id)?.name ?? '';

/** Leads from what came into a wallet to the purchase that earned it. */
const traceOf = (db: ServiceDatabase, order: Order, purchase: number): WalletShown['trace'] => ({
  headline: nameOf(db, order.business_id),
  lines: [
    { label: 'Acheteur', value: nameOf(db, order.buyer_id) },
    { label: 'Commande', value: `N° ${order.number}` },
    { label: 'Achat', value: fmtF(purchase) },
  ],
});

/** Once the service has its part of the purchase. */
export function payCashback(db: ServiceDatabase, order: Order): void {
  const { business_id: sellerId, buyer_id: buyerId, total_amount: purchase } = order;
  const rate = CASHBACK[findRecord(db, 'BUSINESS', sellerId)?.row.certification_status ?? ''] ?? 0;
  const whole = roundToCents(purchase * rate);
  // As the checkout promises it, which rounds but once.
  const toBuyer = Math.floor(roundToCents(purchase * rate * BUYER_SHARE));
  const seller = nameOf(db, sellerId);
  const trace = traceOf(db, order, purchase);
  if (toBuyer > 0) {
    const account = isBusiness(db, buyerId) ? accounts.business(buyerId) : accounts.cashback(buyerId);
    const shown: Movement['shown'] = isBusiness(db, buyerId)
      ? { [account]: { kind: 'CASHBACK_IN', filter: 'in', subject: seller } }
      : { [accounts.wallet(buyerId)]: { title: 'Cashback', counterpartyName: seller, trace } };
    move(db, accounts.service, [[account, toBuyer]], shown);
  }
  const sponsorId = sponsorOf(db, buyerId);
  const toSponsor = roundToCents(whole - toBuyer);
  if (!sponsorId || toSponsor <= 0) return;
  const earned: EarnedBy = { source: 'PURCHASE', buyerId, sellerId, purchase };
  const wallet = accounts.wallet(sponsorId);
  move(db, accounts.service, [[wallet, toSponsor]], {
    [wallet]: { title: 'Achat du réseau', counterpartyName: seller, trace, earned },
  });
}

const move = (
  db: ServiceDatabase,
  from: Account,
  parts: [Account, number][],
  shown: Movement['shown'],
): string =>
  post(db, { entries: [[from, -parts.reduce((sum, [, amount]) => sum + amount, 0)], ...parts], shown });

export interface Commission {
  program: Program;
  /** A person or a business. */
  memberId: string;
  amount: number;
}

/**
 * What a program pays for an order, at most what is left to the seller; a cancelled one is no sale. Orders name no link:
 * one counts for the latest link to this shop that the buyer had been sent in a conversation and that holds one of its
 * articles.
 */
export function findCommission(
  db: ServiceDatabase,
  order: Order,
  { sale, most }: { sale: number; most: number },
): Commission | null {
  if (order.cancelled_at) return null;
  const link = db
    .prepare<unknown[], Program & { member: string }>(
      `SELECT p.*, l.member FROM messages m
       JOIN conversations c ON c.id = m.conversation_id
       JOIN program_links l ON instr(m.content, 'rec=' || l.token) > 0
       JOIN programs p ON p.id = l.program_id AND p.archived_at IS NULL
       JOIN program_members pm ON pm.program_id = p.id AND pm.member = l.member AND pm.status = 'ACTIVE'
       JOIN recommendations r ON r.token = l.token
       WHERE p.business_id = @seller AND @buyer IN (c.first_id, c.second_id) AND m.sender_id <> @buyer
         AND m.sent_at <= @orderedAt
         AND EXISTS (SELECT 1 FROM json_each(r.items)
                     WHERE value ->> 'articleId' IN (SELECT value FROM json_each(@articles)))
       ORDER BY m.number DESC LIMIT 1`,
    )
    .get({
      seller: order.business_id,
      buyer: order.buyer_id,
      orderedAt: order.created_at,
      articles: JSON.stringify(articlesOf(order).map(({ articleId }) => articleId)),
    });
  if (!link) return null;
  const { member: memberId, ...program } = link;
  const amount = Math.min(most, roundToCents(sale * program.commission_rate));
  return amount > 0 ? { program, memberId, amount } : null;
}

/** Hands on what the seller has left for the program; it lies `from` where the sale was settled. */
export function payCommission(
  db: ServiceDatabase,
  order: Order,
  { program, memberId, amount }: Commission,
  { from, sale }: { from: Account; sale: number },
): void {
  const sponsorId = sponsorOf(db, memberId);
  const toSponsor = sponsorId ? roundToCents(amount * SPONSOR_SHARE) : 0;
  const { business_id: sellerId, buyer_id: buyerId } = order;
  const earned: EarnedBy = { source: 'PROGRAM', buyerId, sellerId, purchase: sale };
  const ofPerson: WalletShown = {
    title: 'Commission programme',
    counterpartyName: nameOf(db, sellerId),
    trace: traceOf(db, order, sale),
    earned,
  };
  const ofBusiness: JournalShown = {
    kind: 'PROGRAM_COMMISSION',
    filter: 'in',
    subject: nameOf(db, buyerId),
    saleAmount: sale,
    sellerName: nameOf(db, sellerId),
    commissionTotal: amount,
    programName: program.name,
    ratePercent: roundToCents(program.commission_rate * 100),
    ...(toSponsor > 0 && { sponsorShare: toSponsor, sponsorPercent: SPONSOR_SHARE * 100 }),
  };
  const member = isBusiness(db, memberId) ? accounts.business(memberId) : accounts.wallet(memberId);
  const shown = { [member]: isBusiness(db, memberId) ? ofBusiness : ofPerson };
  move(db, from, [[member, roundToCents(amount - toSponsor)]], shown);
  if (!sponsorId || toSponsor === 0) return;
  const wallet = accounts.wallet(sponsorId);
  move(db, from, [[wallet, toSponsor]], { [wallet]: ofPerson });
}
