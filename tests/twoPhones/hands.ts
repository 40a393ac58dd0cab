import { reversalId } from '@/db/ids';
import type { SaleItemRow } from '@/db/rows';
import { roundToCents, sumOf } from '@/services/sales/saleMoney';
import type { App } from './app';
import type { Phone } from './phone';

/**
 * The second set of books: the money that people took and gave for each sale, as their phone told them at that moment. By
 * what it was for: two phones that take a sale back tell of the same money.
 */
const hands = new Map<string, Map<string, number>>();

function note(saleId: string, what: string, amount: number): void {
  const ofSale = hands.get(saleId) ?? new Map<string, number>();
  hands.set(saleId, ofSale.set(what, amount));
}

/** What people have taken for a sale, less what they gave. */
export const heldFor = (saleId: string): number =>
  roundToCents(sumOf([...(hands.get(saleId)?.values() ?? [])]));

/** Whether somebody who took the sale back gave back this payment, or got this change back. */
export const wasUndone = (saleId: string, id: string): boolean =>
  hands.get(saleId)?.has(reversalId(id)) ?? false;

/** What people have taken off the shelf, by article and sale: whoever takes a sale back puts its goods back once. */
const taken = new Map<string, Map<string, number>>();

/** How much less of an article is there than when nobody had sold any. */
export const takenOff = (articleId: string): number => sumOf([...(taken.get(articleId)?.values() ?? [])]);

function noteGoods(saleId: string, lines: Pick<SaleItemRow, 'article_id' | 'quantity'>[]): void {
  for (const { article_id: id, quantity } of lines) {
    const ofArticle = taken.get(id) ?? new Map<string, number>();
    taken.set(id, ofArticle.set(saleId, quantity));
  }
}

/** The app as people use it: the money of which it tells them is noted, and the goods that they hand over. */
export const notingHands = (phone: Phone, app: App): App => ({
  ...app,
  createSale: async (input) => {
    const sold = await app.createSale(input);
    const { sale, payments, changeDueAmount } = sold;
    const online = payments.filter(({ method }) => method === 'SORIMO_ONLINE').map(({ amount }) => amount);
    note(sale.id, 'sale', sale.paid_amount - sumOf(online) + changeDueAmount);
    noteGoods(sale.id, sold.lines);
    return sold;
  },
  recordDebtPayment: async (input) => {
    const paid = await app.recordDebtPayment(input);
    note(paid.saleId, paid.receipt.id, paid.appliedAmount + paid.changeExcess);
    return paid;
  },
  returnChange: async (changeDueId, amount, userId) => {
    const returned = await app.returnChange(changeDueId, amount, userId);
    const [due] = read<{ sale_id: string }>(
      phone,
      'SELECT sale_id FROM change_dues WHERE id = ?',
      changeDueId,
    );
    note(due!.sale_id, returned.receipt.id, -returned.amountReturned);
    return returned;
  },
  cancelSale: async (saleId, userId) => {
    const cancelled = await app.cancelSale(saleId, userId);
    const moved = read<{ id: string; source: string; amount: number }>(
      phone,
      `WITH sale (id) AS (SELECT ?), dues (id) AS (SELECT id FROM change_dues WHERE sale_id = (SELECT id FROM sale))
       SELECT id, source_entity_id AS source, CASE direction WHEN 'IN' THEN amount ELSE -amount END AS amount
       FROM financial_movements WHERE source_entity_id IN (
         SELECT id FROM sale_payments WHERE sale_id = (SELECT id FROM sale) UNION SELECT id FROM dues
         UNION SELECT id FROM change_returns WHERE change_due_id IN (SELECT id FROM dues))`,
      saleId,
    );
    for (const { id, source, amount } of moved) if (id === reversalId(source)) note(saleId, id, amount);
    for (const ofArticle of taken.values()) ofArticle.delete(saleId);
    return cancelled;
  },
});

const read = <Row>(phone: Phone, sql: string, id: string): Row[] =>
  phone.files.get('sorimo.db')!.prepare(sql).all(id) as Row[];
