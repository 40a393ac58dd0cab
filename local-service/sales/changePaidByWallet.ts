import { randomUUID } from 'node:crypto';
import type { payChangeDueWallet } from '@/api/sales';
import type { ChangeDueRow } from '@/db/rows';
import { roundToCents } from '@/services/sales/saleMoney';
import { countsInF } from '@/services/shop/money';
import { openBusiness } from '../access';
import { findAccount, getUserRow } from '../accounts/accounts';
import type { ServiceDatabase } from '../database';
import type { ReplyTo } from '../paths';
import { changeRecord, findRecord, listRecords, type RecordRow, type RowOf, saveRecord } from '../records';
import { refuse } from '../refusals';
import { nextNumber } from '../shop/onlineSale';
import { accounts, post } from '../wallet/ledger';

const COMMISSION = 0.05;

/** Pays change into the customer's wallet, and writes it down as returned. */
export function payChangeByWallet(
  db: ServiceDatabase,
  userId: string,
  changeDueId: string,
  given: unknown,
): ReplyTo<typeof payChangeDueWallet> {
  const due = findRecord(db, 'CHANGE_DUE', changeDueId)?.row;
  if (!due) throw refuse(404, "Cette monnaie à rendre n'est pas encore arrivée au service.");
  openBusiness(db, userId, due.business_id, 'TRESORERIE_GERER');
  const amount = roundToCents(Number(given));
  if (!(amount > 0)) throw refuse(400, 'Le montant à rendre doit être supérieur à zéro.');
  if (!countsInF(findRecord(db, 'BUSINESS', due.business_id)?.row.default_currency)) {
    throw refuse(409, 'Un portefeuille est en F CFA : rendez cette monnaie en espèces.');
  }
  const remaining = getRemaining(db, due);
  if (remaining === 0) throw refuse(409, 'Cette monnaie est déjà réglée.', { code: 'CHANGE_DUE_CLOSED' });
  if (amount > remaining) {
    throw refuse(409, 'Ce montant dépasse ce qui reste à rendre.', { code: 'AMOUNT_TOO_LARGE' });
  }
  const recipient = findRecipient(db, due, userId);
  const commission = roundToCents(amount * COMMISSION);
  moveMoney(db, due.business_id, recipient, { amount, commission });

  const left = roundToCents(remaining - amount);
  const receiptNumber = writeReturn(db, due, userId, amount);
  changeRecord(db, 'CHANGE_DUE', due.id, {
    amount_returned: roundToCents(due.amount_due - left),
    remaining_due: left,
    status: left === 0 ? 'RETURNED' : 'PARTIALLY_RETURNED',
  });
  return {
    receiptNumber,
    amountReturned: amount,
    remainingDue: left,
    recipientName: [recipient.first_name, recipient.last_name].filter(Boolean).join(' ') || null,
    recipientSourceType: 'USER',
    commission,
    netAmount: roundToCents(amount - commission),
  };
}

/** Out of what the business has earned online. */
function moveMoney(
  db: ServiceDatabase,
  businessId: string,
  recipient: RowOf<'USER'>,
  { amount, commission }: { amount: number; commission: number },
): void {
  const [business, wallet] = [accounts.business(businessId), accounts.wallet(recipient.id)];
  post(db, {
    entries: [
      [business, -amount],
      [wallet, roundToCents(amount - commission)],
      [accounts.service, commission],
    ],
    shown: {
      [business]: { kind: 'CHANGE_PAID', filter: 'out', subject: recipient.first_name },
      [wallet]: {
        title: 'Monnaie reçue',
        counterpartyName: findRecord(db, 'BUSINESS', businessId)?.row.business_name ?? null,
      },
    },
  });
}

function getRemaining(db: ServiceDatabase, due: ChangeDueRow): number {
  if (due.status === 'RETURNED' || due.status === 'CANCELLED') return 0;
  const returned = listRecords(db, 'CHANGE_RETURN', due.business_id)
    .filter((row) => row.change_due_id === due.id)
    .reduce((sum, row) => sum + row.amount, 0);
  return Math.max(0, roundToCents(Math.min(due.remaining_due, due.amount_due - returned)));
}

function findRecipient(db: ServiceDatabase, due: ChangeDueRow, userId: string) {
  const customer = due.customer_id ? findRecord(db, 'CUSTOMER', due.customer_id)?.row : null;
  const account = customer?.phone_number ? findAccount(db, 'phone_number', customer.phone_number) : null;
  const user = account && getUserRow(db, account.user_id, userId);
  if (!user) throw refuse(404, "Ce client n'a pas de portefeuille.", { code: 'NO_WALLET' });
  return user;
}

/** No money has left the till: that of the change was the business's online. Returns the number of the receipt. */
function writeReturn(db: ServiceDatabase, due: ChangeDueRow, userId: string, amount: number): string {
  const at = new Date().toISOString();
  const made = { business_id: due.business_id, created_by_user_id: userId };
  const id = randomUUID();
  const save = (type: 'CHANGE_RETURN' | 'RECEIPT', row: RecordRow) =>
    saveRecord(db, type, { ownerId: due.business_id, row: { ...row, ...made } });
  save('CHANGE_RETURN', { id, change_due_id: due.id, amount, return_date: at, notes: null, created_at: at });
  const receipt_number = nextNumber(db, due.business_id, 'R', at);
  save('RECEIPT', {
    id: randomUUID(),
    receipt_type: 'CHANGE_RETURN',
    source_entity_id: id,
    receipt_number,
    generated_at: at,
  });
  return receipt_number;
}
