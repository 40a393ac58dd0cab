import type { ServiceDatabase } from '../database';
import { atMoment } from '../demo/otherTime';
import type { DemoShop } from '../family';
import { accounts, giveMoney, type JournalShown, type WalletShown } from './ledger';
import { hearOperators, setOperator, startWithdrawal } from './operators';

const HOUR_MS = 60 * 60_000;

/** What has come into the demo shop's balance and left it: an entry of each kind, the oldest first. */
const JOURNAL: [amount: number, entry: JournalShown][] = [
  [40_000, { kind: 'OPENING', filter: 'in' }],
  [
    11_400,
    {
      kind: 'ONLINE_SALE',
      filter: 'in',
      subject: 'Koffi Adjovi',
      gross: 12_000,
      sorimoCommission: 600,
      sorimoRate: 0.05,
    },
  ],
  [
    4_750,
    {
      kind: 'RESERVATION',
      filter: 'in',
      trigger: 'CLIENT_CANCEL',
      subject: 'Ama Koffi',
      gross: 10_000,
      clientAmount: 5_000,
      businessGross: 5_000,
      sorimoCommission: 250,
      sorimoRate: 0.05,
      hoursLeft: 6,
      delayHours: 24,
      refundPercentage: 50,
      contractAcceptedAt: '2026-12-10T09:30:00.000Z',
    },
  ],
  [
    900,
    {
      kind: 'PROGRAM_COMMISSION',
      filter: 'in',
      subject: 'Maquis La Terrasse',
      saleAmount: 20_000,
      sellerName: 'Grossiste Akossombo',
      commissionTotal: 1_000,
      ratePercent: 5,
      sponsorShare: 100,
      sponsorPercent: 10,
      programName: 'Amis du grossiste',
    },
  ],
  [5_000, { kind: 'WALLET_TRANSFER_IN', filter: 'in' }],
  [135, { kind: 'CASHBACK_IN', filter: 'in', subject: 'Grossiste Akossombo' }],
  [-15_500, { kind: 'PURCHASE_OUT', filter: 'out', subject: 'Grossiste Akossombo' }],
  [-10_150, { kind: 'PAYOUT', filter: 'out' }],
  [2_000, { kind: 'REFUND_IN', filter: 'in', subject: 'Plomberie Express' }],
  [-1_000, { kind: 'CHANGE_PAID', filter: 'out', subject: 'Koffi Adjovi' }],
];

/** And in its owner's wallet. */
const WALLET: [amount: number, entry: WalletShown][] = [
  [
    20_000,
    { title: 'Dépôt', trace: { headline: 'MTN 0197000000', lines: [{ label: 'Frais', value: '300 F' }] } },
  ],
  [-5_000, { title: 'Virement vers mon commerce', counterpartyName: 'Boutique Awa' }],
  [950, { title: 'Monnaie reçue', counterpartyName: 'Maquis La Terrasse' }],
  [
    1_000,
    {
      title: 'Remboursement de réservation',
      counterpartyName: 'Salon Beauté Afi',
      vault: {
        qualifiedSide: 'refund',
        articleName: 'Tresses',
        businessName: 'Salon Beauté Afi',
        cancelledBy: 'PROFESSIONAL',
      },
    },
  ],
  [500, { title: 'Pourboire', vault: { qualifiedSide: 'tip', businessName: 'Maquis La Terrasse' } }],
];

export function addWalletDemo(db: ServiceDatabase, { businessId, userId }: DemoShop): void {
  const now = Date.now();
  const ago = (hours: number, work: () => void) => atMoment(new Date(now - hours * HOUR_MS), work);
  const business = accounts.business(businessId);
  JOURNAL.forEach(([amount, entry], index) => {
    ago(9 * (JOURNAL.length - index), () => giveMoney(db, business, amount, { [business]: entry }));
  });
  setOperator(db, 'FAILED');
  const refused = { userId, account: business, amount: 10_000, phoneNumber: '0197000000', network: 'MTN' };
  ago(4, () => {
    startWithdrawal(db, { ...refused, key: null });
    hearOperators(db);
  });
  const wallet = accounts.wallet(userId);
  WALLET.forEach(([amount, entry], index) => {
    ago(20 * (WALLET.length - index), () => giveMoney(db, wallet, amount, { [wallet]: entry }));
  });
  giveMoney(db, accounts.cashback(userId), 240);
  setOperator(db, 'SUCCESSFUL', 6_000);
}
