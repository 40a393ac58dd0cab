import type { ServiceDatabase } from '../../database';
import { refuse } from '../../refusals';
import { accounts, balanceOf } from '../../wallet/ledger';
import * as operators from '../../wallet/operators';
import { frozenUntil } from '../../wallet/pin';

// The simulation's real money. It comes from its founder's own phone, and goes nowhere else.

export interface Asked {
  founderId: string;
  /** What was sent, unchecked. */
  amount: unknown;
  key: string | null;
}

/** The number that the founder has confirmed for payments. */
function ownNumber(db: ServiceDatabase, founderId: string): string {
  const { phoneNumber, network } = operators.payoutOf(db, founderId);
  if (phoneNumber && network) return operators.destinationText({ phoneNumber, network });
  throw refuse(409, "Le fondateur doit d'abord enregistrer son numéro de réception.", {
    code: 'NUMBER_MISSING',
  });
}

/** Free of charge both ways: the service earns nothing by a simulation. */
const begin = (db: ServiceDatabase, kind: 'DEPOSIT' | 'WITHDRAWAL', { founderId, amount, key }: Asked) =>
  operators.beginPayment(db, {
    kind,
    key,
    fee: 0,
    amount: operators.readAmount(amount),
    user_id: founderId,
    account: accounts.simulation(founderId),
    destination: ownNumber(db, founderId),
  });

export function deposit(db: ServiceDatabase, asked: Asked): { message: string } {
  begin(db, 'DEPOSIT', asked);
  return { message: 'Validez le dépôt sur votre téléphone.' };
}

/** Everything when no amount is sent; the ledger refuses more than there is. */
export function withdraw(db: ServiceDatabase, asked: Asked): { withdrawnAmount: number } {
  if (frozenUntil(db, asked.founderId) || frozenUntil(db, asked.founderId, 'payout_freezes')) {
    throw operators.frozen();
  }
  const available = balanceOf(db, accounts.simulation(asked.founderId));
  if (available === 0) throw refuse(409, "Il n'y a rien à retirer.", { code: 'BALANCE_TOO_LOW' });
  const { amount = available } = asked;
  return { withdrawnAmount: begin(db, 'WITHDRAWAL', { ...asked, amount }).amount };
}

/** A repeated withdrawal has to mean the same as the one that its key has already paid. */
export const refuseIfMeantAnew = (db: ServiceDatabase, { founderId, amount, key }: Asked) => {
  const destination = ownNumber(db, founderId);
  return operators.refuseIfMeantAnew(db, { userId: founderId, key, amount, destination, name: destination });
};

export const countPending = (db: ServiceDatabase, founderId: string): number =>
  db
    .prepare<[string], number>(
      `SELECT count(*) FROM wallet_payments WHERE account = ? AND kind = 'DEPOSIT' AND status = 'PENDING'`,
    )
    .pluck()
    .get(accounts.simulation(founderId))!;
