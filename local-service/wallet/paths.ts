/*
 * Connects wallet requests of signed-in people to the ledger, the operators' payments, the secret
 * code and the statements. A handler takes the caller and the request, checks rights, and hands
 * the work to those modules with the one database they share. Wrong input and missing rights are
 * thrown as refusals, while a wrong secret code is returned as one. Routes that show balances or
 * payment states call hearOperators before reading them, so that what operators have answered
 * meanwhile is counted. Some posts carry a further function that returns a refusal or null.
 */
import type {
  businessWithdraw,
  changePin,
  getBusinessBalance,
  getBusinessBalanceJournal,
  getBusinessWithdrawInfo,
  getCoffreHistory,
  getDepositStatus,
  getPayoutInfo,
  getPinStatus,
  getWalletHistory,
  getWalletOverview,
  getWalletQuote,
  resetPin,
  setPin,
  startDeposit,
  startWithdrawal,
  transferToBusiness,
  updatePayoutInfo,
} from '@/api/wallet';
import { openBusiness } from '../access';
import { checkOwnPassword } from '../accounts/passwordTries';
import type { ServiceDatabase } from '../database';
import type { Paths, PersonalCall, ReplyTo } from '../paths';
import { changeRecord } from '../records';
import { type Refusal, refuse } from '../refusals';
import type { Order } from '../shop/orders';
import { listBudgets } from '../shop/startupBudgets';
import { type Account, accounts, balanceOf, spendable } from './ledger';
import * as operators from './operators';
import * as pins from './pin';
import { listJournal, listVault, walletPage } from './statements';

export function addWalletPaths({ signedIn }: Paths, db: ServiceDatabase): void {
  signedIn.get<typeof getWalletOverview>('/wallet/overview', ({ userId }) => {
    // Has to come before the reads below: an operator's answer can change the balance, the pending
    // count and what is left for today.
    operators.hearOperators(db);
    const wallet = accounts.wallet(userId);
    const until = pins.frozenUntil(db, userId);
    return {
      balance: spendable(db, userId),
      withdrawable: balanceOf(db, wallet),
      cashbackLocked: balanceOf(db, accounts.cashback(userId)),
      freeze: { frozen: until !== null, until },
      pendingCount: countPending(db, wallet),
      withdrawal: { remainingToday: operators.remainingToday(db, wallet) },
    };
  });

  signedIn.get<typeof getWalletQuote>('/wallet/quote', ({ query }) => {
    const amount = Number(query('amount'));
    // Written as a negation because of NaN: "abc" becomes NaN, for which amount <= 0 would be
    // false too and let it through.
    if (!(amount > 0)) throw refuse(400, 'Montant illisible.');
    return operators.quote(amount);
  });

  signedIn.get<typeof getWalletHistory>('/wallet/history', ({ userId, query }) => {
    operators.hearOperators(db);
    return walletPage(db, userId, { filter: query('filter'), before: query('before') });
  });

  signedIn.get<typeof getPinStatus>('/wallet/pin/status', ({ userId }) => ({
    hasPin: pins.hasPin(db, userId),
  }));
  signedIn.post<typeof setPin>('/wallet/pin/set', ({ userId, body }) => {
    pins.setFirstPin(db, userId, body.pin);
    return {};
  });
  // The result is passed on, as it may be a refusal for a wrong old code. Setting and resetting
  // signal theirs by throwing, so those handlers answer with an empty object.
  signedIn.post<typeof changePin>('/wallet/pin/change', ({ userId, body }) =>
    pins.changePin(db, userId, { old: body.oldPin, new: body.newPin }),
  );
  signedIn.post<typeof resetPin>('/wallet/pin/reset', (call) => {
    pins.resetPin(db, call, call.body);
    return {};
  });

  signedIn.post<typeof startDeposit>(
    '/wallet/deposit',
    ({ userId, key, body }) => {
      const isCard = body.paymentMethod === 'CARD';
      const { amount, phoneNumber, network } = body;
      const account = accounts.wallet(userId);
      const asked = { userId, key, account, amount, phoneNumber, network, isCard };
      const { reference } = operators.startDeposit(db, asked);
      // Only a card payment has a page to open. For other methods paymentUrl is null and the
      // client has just the reference to ask the status with.
      return { reference, paymentUrl: isCard ? `https://card.invalid/${reference}` : null };
    },
    () => {
      // What an operator has refused meanwhile is asked for anew.
      operators.hearOperators(db);
      return null;
    },
  );

  signedIn.get<typeof getDepositStatus>('/wallet/status/:reference', ({ userId, param }) => {
    operators.hearOperators(db);
    const payment = operators.findPayment(db, param('reference'));
    // A reference that doesn't exist and one that belongs to somebody else get the same 404, so
    // the reply doesn't tell whether the payment exists.
    if (payment?.user_id !== userId) throw refuse(404, 'Dépôt introuvable.');
    return { status: payment.status };
  });

  /** A repeated request, too, has to know the code, and to mean the same. */
  const checkWithdrawal = ({ userId, key, body }: PersonalCall): Refusal | null => {
    operators.hearOperators(db);
    const destination = operators.destinationText({
      network: body.network,
      phoneNumber: body.phoneNumber,
    });
    // The code is checked first, so somebody who doesn't know it learns nothing about an earlier
    // payment with the same key. Only after a right code is the request compared with what that
    // key stood for: amount and destination have to match.
    return (
      pins.refuseWrongPin(db, userId, body.pin) ??
      operators.refuseIfMeantAnew(db, { userId, key, amount: body.amount, destination, name: destination })
    );
  };
  // Shared by personal and business withdrawals, which differ only in the account debited. The
  // caller of this function chooses the account and must have checked the right to it. The fee
  // comes on top: 1000 with a fee of 15 gives totalDebited 1015.
  const withdraw = (
    account: Account,
    { userId, key, body }: PersonalCall,
  ): ReplyTo<typeof startWithdrawal> => {
    const { amount, phoneNumber, network } = body;
    const payment = operators.startWithdrawal(db, { userId, account, amount, phoneNumber, network, key });
    return { amount: payment.amount, totalDebited: payment.amount + payment.fee, status: payment.status };
  };

  signedIn.post<typeof startWithdrawal>(
    '/wallet/withdraw',
    (call) => withdraw(accounts.wallet(call.userId), call),
    checkWithdrawal,
  );

  signedIn.post<typeof businessWithdraw>(
    '/wallet/business-withdraw',
    (call) => {
      // The business id comes from the request body, so the right to its till is checked before
      // its account is used. The negated comparison after it also refuses a missing amount, which
      // is never >= LEAST.
      openBusiness(db, call.userId, call.body.businessId, 'TRESORERIE_GERER');
      if (!(call.body.amount >= operators.LEAST)) throw refuse(400, 'Montant trop petit.');
      return withdraw(accounts.business(call.body.businessId), call);
    },
    checkWithdrawal,
  );

  signedIn.get<typeof getBusinessWithdrawInfo>('/wallet/business/:id/withdraw-info', ({ userId, param }) => {
    operators.hearOperators(db);
    const { business } = openBusiness(db, userId, param('id'), 'TRESORERIE_GERER');
    const account = accounts.business(business.id);
    // The payout number is the owner's, even if a member asks, whereas the freeze below is that of
    // the person asking, whose secret code is used. Without both number and network, destination
    // is null.
    const { phoneNumber, network } = operators.payoutOf(db, business.owner_user_id);
    return {
      balance: balanceOf(db, account),
      min: operators.LEAST,
      feeRate: operators.FEE_RATE,
      remainingToday: operators.remainingToday(db, account),
      frozenUntil: pins.frozenUntil(db, userId),
      destination: phoneNumber && network ? { phone: phoneNumber, network } : null,
    };
  });

  signedIn.post<typeof transferToBusiness>(
    '/wallet/transfer-to-business',
    ({ userId, key, body }) => {
      // Only the owner may move money in, and it is taken from the caller's own side. No secret
      // code is asked for; the second function only compares a repeated key with its first amount
      // and business.
      const { business } = openBusiness(db, userId, body.businessId, 'OWNER');
      const to = { id: business.id, name: business.business_name };
      operators.transfer(db, { userId, amount: body.amount, key }, to);
      return {};
    },
    ({ userId, key, body: { businessId, amount } }) =>
      operators.refuseIfMeantAnew(db, {
        userId,
        key,
        amount,
        destination: businessId,
        name: 'votre commerce',
      }),
  );

  signedIn.get<typeof getBusinessBalance>('/businesses/:id/balance', ({ userId, param }) => {
    // The list names alternatives: a member who has only SOLDES_VOIR can read the balance.
    openBusiness(db, userId, param('id'), ['SOLDES_VOIR', 'TRESORERIE_GERER', 'RESEAU_ACHETER']);
    operators.hearOperators(db);
    return { balance: balanceOf(db, accounts.business(param('id'))) };
  });

  signedIn.get<typeof getBusinessBalanceJournal>('/businesses/:id/balance-journal', ({ userId, param }) => {
    openBusiness(db, userId, param('id'), 'SOLDES_VOIR');
    operators.hearOperators(db);
    return { escrow: countEscrow(db, param('id')), entries: listJournal(db, param('id')) } as ReplyTo<
      typeof getBusinessBalanceJournal
    >;
  });

  signedIn.get<typeof getPayoutInfo>('/me/payout-info', ({ userId }) => operators.payoutOf(db, userId));
  signedIn.patch<typeof updatePayoutInfo>('/me/payout-info', (call) => {
    const { userId, body } = call;
    checkOwnPassword(db, call, body.password, refuse(403, 'Mot de passe incorrect.'));
    // Spaces, dots and dashes go first, so "01 97 00 00 00" is kept as "0197000000". A plus sign
    // survives this step anywhere, but the next line accepts it only in front of 8 to 15 digits.
    const phoneNumber = String(body.phoneNumber).replace(/[^\d+]/g, '');
    if (!/^\+?\d{8,15}$/.test(phoneNumber)) throw refuse(400, 'Numéro invalide.');
    // Read before changeRecord overwrites it. A first number causes no freeze, nor does saving the
    // same one again; only replacing a known number does.
    const { phoneNumber: before } = operators.payoutOf(db, userId);
    if (before && before !== phoneNumber) pins.freezeWithdrawals(db, userId, 'payout_freezes');
    changeRecord(db, 'USER', userId, { payout_phone_number: phoneNumber, payout_network: body.network });
    return {};
  });

  signedIn.get<typeof getCoffreHistory>('/me/coffre-history', ({ userId }) => ({
    entries: listVault(db, userId),
  }));
}

/**
 * Counts deposits and withdrawals alike. count(*) gives a row even when nothing matches, so the
 * result is 0 and never undefined.
 */
const countPending = (db: ServiceDatabase, account: Account): number =>
  db
    .prepare<[string], number>(
      `SELECT count(*) FROM wallet_payments WHERE account = ? AND status = 'PENDING'`,
    )
    .pluck()
    .get(account)!;

/** The deposits that are held for a business, and what it can buy out of them. */
function countEscrow(db: ServiceDatabase, businessId: string) {
  // An order keeps its reservation price after its escrow has been emptied, so the balances
  // decide: 5000, 0 and 2000 give a count of 2 and a total of 7000.
  const held = db
    .prepare<[string], Pick<Order, 'id'>>(
      'SELECT id FROM orders WHERE business_id = ? AND reservation_price IS NOT NULL',
    )
    .all(businessId)
    .map(({ id }) => balanceOf(db, accounts.escrow(id)))
    .filter((amount) => amount > 0);
  const usable = listBudgets(db, businessId).filter(({ availableAmount }) => availableAmount > 0);
  return {
    count: held.length,
    total: held.reduce((sum, amount) => sum + amount, 0),
    usableCount: usable.length,
    usableTotal: usable.reduce((sum, { availableAmount }) => sum + availableAmount, 0),
  };
}
