import { getDatabase, type Tx } from '@/db/connection';
import type {
  BusinessRow,
  ChangeDueRow,
  CustomerDebtRow,
  ReceiptRow,
  SalePaymentRow,
  SaleRow,
} from '@/db/rows';
import { allBusinessPhones } from '@/services/phoneNumbers';
import { getReturns, returnedTooMuch } from './changeReturns';
import { getRepayments } from './debts';
import { findChangeDues, findDebt } from './owed';
import { getMoneyToGiveBack } from './reversals';
import { roundToCents, sumOf } from './saleMoney';
import { UNKNOWN } from './saleOrigin';
import type { SaleLine } from './sales';

/** How the sale stands now. */
export type SaleSituation =
  'CLOSED' | 'CANCELLED' | 'DEBT_PAID' | 'DEBT_IN_PROGRESS' | 'CHANGE_RETURNED' | 'CHANGE_PENDING';

/** What the sale left behind when it was made. */
export type SaleResult = 'FULLY_SETTLED' | 'DEBT_CREATED' | 'CHANGE_REMAINING';

/** Something that a receipt was issued for. */
export interface SaleEvent {
  kind: ReceiptRow['receipt_type'];
  date: string;
  amount: number;
  receiptNumber: string;
}

export interface SaleDetailData {
  sale: SaleRow;
  businessName: string;
  boutiqueSlug: string | null;
  businessLogo: string | null;
  customMessage: string | null;
  businessPhone: string | null;
  businessAddress: string | null;
  businessCity: string | null;
  receiptNumber: string;
  lines: SaleLine[];
  /** All payments, later repayments included, the oldest first. */
  encaissements: { amount: number; method: SalePaymentRow['payment_method'] }[];
  customerName: string | null;
  soldByName: string | null;
  customerPhone: string | null;
  customerId: string | null;
  situationSummary: SaleSituation;
  saleResult: SaleResult;
  totalCollected: number;
  /** What the buyer has paid for it online: the service has it, or has passed it on already. */
  paidOnline: number;
  /** What leaves the till when the sale is cancelled: payments and excess, less the change returned. */
  moneyToGiveBack: number;
  debtId: string | null;
  changeDueId: string | null;
  /** What phones that were apart have handed over beyond the change due. */
  returnedTooMuch: number;
  /** The oldest first. */
  events: SaleEvent[];
}

/** Everything about one sale, in its present state. */
export async function getSaleDetail(saleId: string): Promise<SaleDetailData | null> {
  const db = await getDatabase();
  const sale = await db.first<SaleRow>('SELECT * FROM sales WHERE id = ?', [saleId]);
  if (!sale) return null;
  const business = await db.first<BusinessRow>('SELECT * FROM businesses WHERE id = ?', [sale.business_id]);
  const receipt = await db.first<ReceiptRow>(
    `SELECT * FROM receipts WHERE source_entity_id = ? AND receipt_type = 'SALE'`,
    [saleId],
  );
  const lines = await db.all<SaleLine>(
    `SELECT article_id, article_name, article_type, quantity, unit_price, line_total
     FROM sale_items WHERE sale_id = ? ORDER BY rowid`,
    [saleId],
  );
  const payments = await db.all<SaleDetailData['encaissements'][number]>(
    'SELECT amount, payment_method AS method FROM sale_payments WHERE sale_id = ? ORDER BY payment_date, rowid',
    [saleId],
  );
  const customer = await db.first<{ name: string; phone: string | null }>(
    'SELECT full_name AS name, phone_number AS phone FROM customers WHERE id = ?',
    [sale.customer_id],
  );
  const debt = await findDebt(db, 'sale_id', saleId);
  const changeDues = await findChangeDues(db, 'sale_id', saleId);
  const events = await getEvents(db, { sale, receipt, debt, changeDues });
  const moneyToGiveBack = await getMoneyToGiveBack(db, saleId);
  return {
    sale,
    businessName: business?.business_name ?? '',
    boutiqueSlug: business?.boutique_slug ?? null,
    businessLogo: business?.logo_uri ?? null,
    customMessage: business?.custom_receipt_message ?? null,
    businessPhone: allBusinessPhones(business?.phone_number, business?.extra_phone_numbers),
    businessAddress: business?.address ?? null,
    businessCity: business?.city ?? null,
    receiptNumber: receipt?.receipt_number ?? UNKNOWN,
    lines,
    encaissements: payments,
    // The service notes who has bought online, whom the business needn't know as a customer.
    customerName: customer?.name ?? (sale.order_id ? sale.notes : null),
    soldByName: await getSeller(db, sale, payments),
    customerPhone: customer?.phone ?? null,
    customerId: sale.customer_id,
    situationSummary: getSituation(sale, debt, changeDues),
    saleResult: debt ? 'DEBT_CREATED' : changeDues.length ? 'CHANGE_REMAINING' : 'FULLY_SETTLED',
    totalCollected: sumOf(payments.map((payment) => payment.amount)),
    paidOnline: sale.order_id
      ? sumOf(payments.filter(({ method }) => method === 'SORIMO_ONLINE').map(({ amount }) => amount))
      : 0,
    moneyToGiveBack,
    debtId: debt?.id ?? null,
    changeDueId: changeDues[0]?.id ?? null,
    // All was given back with a cancelled sale: what left the till besides is too much.
    returnedTooMuch:
      sale.sale_status === 'CANCELLED'
        ? Math.max(0, roundToCents(-moneyToGiveBack))
        : returnedTooMuch(
            sumOf(changeDues.map((due) => due.amount_due)),
            events.filter(({ kind }) => kind === 'CHANGE_RETURN'),
          ),
    events,
  };
}

function getSituation(
  sale: SaleRow,
  debt: CustomerDebtRow | null,
  changeDues: ChangeDueRow[],
): SaleSituation {
  if (sale.sale_status === 'CANCELLED') return 'CANCELLED';
  if (debt) return debt.debt_status === 'PAID' ? 'DEBT_PAID' : 'DEBT_IN_PROGRESS';
  if (changeDues.length === 0) return 'CLOSED';
  return changeDues.every((due) => due.status === 'RETURNED') ? 'CHANGE_RETURNED' : 'CHANGE_PENDING';
}

/** Sales paid in the online shop are made by the service, whoever is named in them. A deposit alone makes none. */
async function getSeller(
  tx: Tx,
  sale: SaleRow,
  payments: SaleDetailData['encaissements'],
): Promise<string | null> {
  const isOnline = payments.length > 0 && payments.every(({ method }) => method === 'SORIMO_ONLINE');
  if (sale.order_id || isOnline) return 'SORIMO';
  const seller = await tx.first<{ name: string }>('SELECT first_name AS name FROM users WHERE id = ?', [
    sale.created_by_user_id,
  ]);
  return seller?.name.trim() ? seller.name : null;
}

interface Source {
  sale: SaleRow;
  receipt: ReceiptRow | null;
  debt: CustomerDebtRow | null;
  changeDues: ChangeDueRow[];
}

async function getEvents(tx: Tx, { sale, receipt, debt, changeDues }: Source): Promise<SaleEvent[]> {
  const events: SaleEvent[] = [];
  if (receipt) {
    const { generated_at: date, receipt_number: receiptNumber } = receipt;
    events.push({ kind: 'SALE', date, amount: sale.total_amount, receiptNumber });
  }
  for (const { payment_date: date, amount, receipt_number } of debt ? await getRepayments(tx, debt) : []) {
    events.push({ kind: 'DEBT_PAYMENT', date, amount, receiptNumber: receipt_number });
  }
  for (const due of changeDues) {
    for (const { return_date: date, amount, receipt_number } of await getReturns(tx, due.id)) {
      events.push({ kind: 'CHANGE_RETURN', date, amount, receiptNumber: receipt_number });
    }
  }
  return events.sort((a, b) => (a.date < b.date ? -1 : Number(a.date > b.date)));
}
