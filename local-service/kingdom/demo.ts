/*
 * Fills the demo owner's kingdom with sponsorships, sales and purchase earnings, and on request
 * with many more accounts. addKingdomDemo gives the owner a code, then walks through MEMBERS,
 * sponsoring each shop and its owner alike before it writes the shop's sales. The neighbourhood's
 * businesses have to be in the records already, since their owners are read from there.
 */
import { randomUUID } from 'node:crypto';
import { createAccount, findAccount } from '../accounts/accounts';
import type { ServiceDatabase } from '../database';
import { DEMO_OWNER } from '../demo/people';
import type { DemoShop } from '../family';
import { neighbourId } from '../network/neighbourhood';
import { findRecord, saveRecord } from '../records';
import { accounts, giveMoney } from '../wallet/ledger';
import { addSponsorship, takeCode } from './codes';

const DAY_MS = 86_400_000;

interface DemoMember {
  shop: string;
  /** Whose code the shop named: a neighbour's, by their shop, or the demo owner's. */
  by?: string;
  /**
   * With 0 the member joined this month, which stateOf calls NEW whatever it has sold.
   */
  joinedDaysAgo: number;
  /** Francs sold in the last 30 days, and in the 30 days before. */
  sold: [last: number, previous: number];
}

/** One business in each state, and a branch that grows beside one that has stopped selling. */
const MEMBERS: DemoMember[] = [
  { shop: 'Chez Maman Riz', joinedDaysAgo: 200, sold: [412_000, 388_500] },
  { shop: 'Plomberie Express', joinedDaysAgo: 160, sold: [61_000, 145_000] },
  { shop: 'Atelier Couture Grâce', by: 'Plomberie Express', joinedDaysAgo: 120, sold: [0, 96_000] },
  { shop: 'Marché frais de Tsévié', by: 'Chez Maman Riz', joinedDaysAgo: 90, sold: [233_400, 201_900] },
  { shop: 'Maquis La Terrasse', joinedDaysAgo: 0, sold: [84_500, 0] },
];

/** The owner's kingdom, made of the neighbourhood. */
export function addKingdomDemo(db: ServiceDatabase, { userId }: DemoShop): void {
  const ownerOf = (shop: string): string => findRecord(db, 'BUSINESS', neighbourId(shop))!.row.owner_user_id;
  const ago = (days: number) => new Date(Date.now() - days * DAY_MS).toISOString();
  // Throws if the code is taken or the owner has one, so this demo can be added to a database only
  // once.
  takeCode(db, userId, 'AWA25');
  for (const { shop, by, joinedDaysAgo, sold } of MEMBERS) {
    const sponsorId = by ? ownerOf(by) : userId;
    const beganAt = ago(joinedDaysAgo);
    // A person can have only one running sponsorship, so two shops of the same owner in MEMBERS
    // would make this throw.
    addSponsorship(db, { id: ownerOf(shop), sourceType: 'USER', sponsorId, beganAt });
    addSponsorship(db, { id: neighbourId(shop), sourceType: 'BUSINESS', sponsorId, beganAt });
    for (const [index, amount] of sold.entries()) {
      // The sales lie 5 and 35 days back, one in each span of 30 days. A zero writes no sale:
      // Atelier Couture Grâce has just its 96,000 francs of 35 days ago.
      if (amount > 0) addSale(db, shop, amount, ago(index * 30 + 5));
    }
  }
  const wallet = accounts.wallet(userId);
  for (const [seller, purchase] of [
    ['Grossiste Akossombo', 31_000],
    ['Karité du Nord', 7_000],
  ] as const) {
    const earned = {
      source: 'PURCHASE',
      buyerId: ownerOf('Chez Maman Riz'),
      sellerId: neighbourId(seller),
      purchase,
    } as const;
    // 31,000 francs bring 155, and 7,000 bring 35. What was earned is put under the wallet's own
    // key, where listEarned looks for it.
    giveMoney(db, wallet, purchase / 200, { [wallet]: { title: 'Achat du réseau', earned } });
  }
}

function addSale(db: ServiceDatabase, shop: string, total_amount: number, at: string): void {
  const business_id = neighbourId(shop);
  saveRecord(db, 'SALE', {
    ownerId: business_id,
    row: {
      id: randomUUID(),
      business_id,
      sale_number: `V-${at.slice(0, 10)}`,
      sale_date: at,
      total_amount,
      paid_amount: total_amount,
      remaining_amount: 0,
      payment_status: 'PAID',
      sale_status: 'ACTIVE',
      created_by_user_id: findRecord(db, 'BUSINESS', business_id)!.row.owner_user_id,
      created_at: at,
      updated_at: at,
    },
  });
}

/** As many people more in the demo owner's kingdom, to see how a large one feels. */
export function addManyMembers(db: ServiceDatabase, count: number): void {
  const sponsorId = findAccount(db, 'pseudo', DEMO_OWNER.pseudo)!.user_id;
  const names = ['Koffi', 'Ama', 'Yao', 'Akossiwa', 'Edem', 'Sena'];
  db.transaction(() => {
    for (let number = 1; number <= count; number++) {
      // The same number gives the same phone, so a later call skips whoever is there: after a call
      // for 40, one for 100 adds 60.
      const phoneNumber = `+22870${String(number).padStart(6, '0')}`;
      if (findAccount(db, 'phone_number', phoneNumber)) continue;
      const firstName = names[number % names.length]!;
      const { user_id: id } = createAccount(db, { firstName, lastName: `Membre ${number}`, phoneNumber });
      addSponsorship(db, { id, sourceType: 'USER', sponsorId });
    }
  })();
}
