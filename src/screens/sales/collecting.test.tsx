import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import { DeviceEventEmitter } from 'react-native';
import { payChangeDueWallet } from '@/api/sales';
import { saveSession, saveSignedInUserId } from '@/api/sessionStorage';
import type { Database } from '@/db/connection';
import type { ChangeDueRow, ChangeReturnRow, CustomerDebtRow } from '@/db/rows';
import { insertRow } from '@/db/writeRow';
import { type Navigation, useNavigation } from '@/navigation/useNavigation';
import { comeBack, putAway } from '@/platform/front.node';
import { writeItem } from '@/platform/storage';
import { createArticle } from '@/services/catalogue/articles';
import { formatDateTime } from '@/services/dates';
import { returnChange } from '@/services/sales/changeReturns';

import { createCustomer } from '@/services/sales/customers';
import { cancelSale, createSale, getCollectedAmount } from '@/services/sales/sales';
import { httpTransport } from '@/sync/httpTransport';
import { pullForUser } from '@/sync/pull';
import { runSyncCycle } from '@/sync/pushPass';
import { HeroButton } from '@/ui/buttons';
import { createAccount, createToken, findAccount } from '../../../local-service/accounts/accounts';
import { changeRecord, type RecordRow, saveRecord } from '../../../local-service/records';
import { accounts, giveMoney } from '../../../local-service/wallet/ledger';
import { createShop, emptyDatabase, hire, type Shop } from '../../../tests/support/database';
import { openScreen, press } from '../../../tests/support/screen';
import { withService } from '../../../tests/support/service';
import { ChangeDueDetailScreen } from './changeDueDetail/ChangeDueDetailScreen';
import { DebtDetailScreen } from './debtDetail/DebtDetailScreen';

import { DebtReceiptScreen } from './debtReceipt/DebtReceiptScreen';

import { SaleDetailScreen } from './saleDetail/SaleDetailScreen';

const service = withService();
/** The owner's own: the customer of these tests signs in with it. */
const PHONE = '+22890112233';

let db: Database;
let shop: Shop;

beforeEach(async () => {
  service.recover();
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  db = await emptyDatabase();
  shop = await createShop();
  await signInOnService();
});

/** The service knows the owner and the business, as after a first sync. */
async function signInOnService(): Promise<void> {
  const { userId, businessId } = shop;
  const known = findAccount(service.db, 'phone_number', PHONE);
  if (known) service.db.prepare('DELETE FROM accounts WHERE user_id = ?').run(known.user_id);
  createAccount(service.db, { userId, firstName: 'Awa', phoneNumber: PHONE });
  const business = await db.first<RecordRow>('SELECT * FROM businesses');
  saveRecord(service.db, 'BUSINESS', { ownerId: businessId, row: business! });
  giveMoney(service.db, accounts.business(businessId), 1000);
  await saveSession(createToken(service.db, { userId, byCode: false }), PHONE);
  await saveSignedInUserId(userId);
}

/** A sale of 1,000 for which the customer handed over another amount. */
async function sell(amount: number): Promise<void> {
  const made = { businessId: shop.businessId, createdByUserId: shop.userId };
  const article = await createArticle({ ...made, articleType: 'SERVICE', name: 'Riz', sellingPrice: 1000 });
  const customer = await createCustomer({ ...made, fullName: 'Kofi', phoneNumber: PHONE });
  await createSale({
    ...made,
    items: [{ article, quantity: 1 }],
    encaissements: [{ amount, method: 'CASH' }],
    customerId: customer.id,
    changeHandling: 'TO_RETURN_LATER',
  });
}

const till = () => getCollectedAmount(shop.businessId);
const returned = async () =>
  (await db.first<{ amount: number }>('SELECT TOTAL(amount) AS amount FROM change_returns'))!.amount;
const receiptParams = async (route: string) => {
  const receipt = await screen.findByText(new RegExp(`^${route} `));
  return JSON.parse(receipt.props.children.replace(`${route} `, ''));
};

let navigation: Navigation;
function DebtPage() {
  const own = useNavigation();
  navigation = own;
  return <DebtDetailScreen />;
}

describe('a debt', () => {
  const openDebt = async () => {
    await sell(400);
    const debt = (await db.first<CustomerDebtRow>('SELECT * FROM customer_debts'))!;
    openScreen('DebtDetail', DebtDetailScreen, { session: shop, params: { ...shop, debtId: debt.id } });
    return screen.findByDisplayValue('600');
  };

  test('is collected in two steps, once, and what is left is not asked for by itself', async () => {
    fireEvent.changeText(await openDebt(), '200');
    await press('Encaisser');
    expect(screen.getByText('Nouveau reste dû : 400 F')).toBeTruthy();
    const { onPress } = screen.UNSAFE_getByType(HeroButton).props;
    await act(async () => {
      onPress();
      onPress();
    });
    expect(await receiptParams('DebtReceipt')).toMatchObject({
      customerName: 'Kofi',
      amountPaid: 200,
      totalRepaid: 200,
      remainingDue: 400,
    });
    expect(await till()).toBe(600);
    // Under the receipt.
    expect(screen.queryByText('Nouveau reste dû : 400 F', { includeHiddenElements: true })).toBeNull();
  });

  test('is not collected when the amount was mistyped: "Annuler" and the back key lead back to it', async () => {
    fireEvent.changeText(await openDebt(), '20');
    await press('Encaisser');
    await press('Annuler', 'link');
    fireEvent.changeText(screen.getByDisplayValue('20'), '2000');
    await press('Encaisser');
    act(() => void DeviceEventEmitter.emit('hardwareBackPress'));
    expect(screen.getByDisplayValue(/^2\s000$/)).toBeTruthy();
    expect(await till()).toBe(400);
  });

  test('of which a colleague has just collected a part is shown as it stands, and booked by another press', async () => {
    await openDebt();
    await runSyncCycle(httpTransport);
    const { id } = (await db.first<CustomerDebtRow>('SELECT id FROM customer_debts'))!;
    changeRecord(service.db, 'CUSTOMER_DEBT', id, { remaining_amount: 500, debt_status: 'PARTIALLY_PAID' });
    service.fail({ path: '/sync/pull', delayMs: 300 });
    await press('Encaisser');
    await press("Confirmer l'encaissement");
    expect(await screen.findByDisplayValue('500')).toBeTruthy();
    expect(await till()).toBe(400);
    await press('Encaisser');
    await press("Confirmer l'encaissement");
    expect(await receiptParams('DebtReceipt')).toMatchObject({ amountPaid: 500, remainingDue: 0 });
  });

  test('is booked at once when the phone is put away: there, nothing ends the wait for a slow line', async () => {
    await openDebt();
    service.fail({ path: '/sync/pull', delayMs: 2500 });
    await press('Encaisser');
    await press("Confirmer l'encaissement");
    expect(await till()).toBe(400);
    putAway();
    try {
      await waitFor(async () => expect(await till()).toBe(1000), { timeout: 1000 });
    } finally {
      comeBack();
    }
  });

  test('is not left before it is known whether the press books it', async () => {
    await sell(400);
    const { id: debtId } = (await db.first<CustomerDebtRow>('SELECT id FROM customer_debts'))!;
    const params = { ...shop, debtId };
    openScreen('DebtDetail', DebtPage, { session: shop, params });
    await screen.findByDisplayValue('600');
    await act(async () => navigation.push('DebtDetail', params));
    service.fail({ path: '/sync/pull', delayMs: 500 });
    await press('Encaisser');
    await press("Confirmer l'encaissement");
    await press('Retour');
    expect(navigation.getState().routes).toHaveLength(2);
    expect(await receiptParams('DebtReceipt')).toMatchObject({ amountPaid: 600 });
    await act(async () => navigation.goBack());
    await press('Retour');
    expect(navigation.getState().routes).toHaveLength(1);
  });

  test('that could not be written says so and keeps what was typed', async () => {
    fireEvent.changeText(await openDebt(), '700');
    await press('Encaisser');
    expect(screen.getByText('Monnaie à rendre créée : 100 F')).toBeTruthy();
    await db.run(`UPDATE customer_debts SET debt_status = 'CANCELLED'`);
    await press("Confirmer l'encaissement");
    expect(await screen.findByText('Cette dette a été annulée avec la vente.')).toBeTruthy();
    expect(await till()).toBe(400);
  });
});

test.each(['after', 'before'])(
  'a sale that a colleague has just cancelled says so, when the news come %s the confirmation',
  async (when) => {
    await sell(1000);
    await runSyncCycle(httpTransport);
    const { id: saleId } = (await db.first<{ id: string }>('SELECT id FROM sales'))!;
    openScreen('SaleDetail', SaleDetailScreen, { session: shop, params: { ...shop, saleId } });
    await screen.findByText('Vente clôturée');
    changeRecord(service.db, 'SALE', saleId, { sale_status: 'CANCELLED' });
    if (when === 'after') service.fail({ path: '/sync/pull', delayMs: 300 });
    await press('Annuler cette vente');
    if (when === 'after') await press("Confirmer l'annulation");
    expect(await screen.findByText('Cette vente est déjà annulée.')).toBeTruthy();
    expect(screen.queryByText("Confirmer l'annulation")).toBeNull();
    expect(await till()).toBe(1000);
  },
);

test('the own cancellation is no news', async () => {
  await sell(1000);
  const { id: saleId } = (await db.first<{ id: string }>('SELECT id FROM sales'))!;
  openScreen('SaleDetail', SaleDetailScreen, { session: shop, params: { ...shop, saleId } });
  await press('Annuler cette vente');
  await press("Confirmer l'annulation");
  await screen.findByText('Vente annulée');
  await waitFor(async () => expect(await till()).toBe(0));
  expect(screen.queryByText('Cette vente est déjà annulée.')).toBeNull();
});

test('who sees all customers but not all sales meets no link to a sale, nor blanks on a receipt', async () => {
  await sell(400);
  await db.exec(
    'PRAGMA foreign_keys = OFF; DELETE FROM sale_items; DELETE FROM sales; DELETE FROM receipts;',
  );
  const debt = (await db.first<CustomerDebtRow>('SELECT * FROM customer_debts'))!;
  openScreen('DebtDetail', DebtDetailScreen, { session: shop, params: { ...shop, debtId: debt.id } });
  await screen.findByDisplayValue('600');
  expect(screen.queryByText(/Vente d'origine/)).toBeNull();
  await press('Encaisser');
  await press("Confirmer l'encaissement");
  const params = await receiptParams('DebtReceipt');
  screen.unmount();
  openScreen('DebtReceipt', DebtReceiptScreen, { session: shop, params });
  await screen.findByText(/vente d'origine/i);
  expect(screen.queryByText(/—/)).toBeNull();
  expect(screen.getAllByText(formatDateTime(debt.created_at, 'fr'))).not.toHaveLength(0);
  screen.unmount();
  openScreen('SaleDetail', SaleDetailScreen, { session: shop, params: { ...shop, saleId: debt.sale_id } });
  expect(await screen.findByText("Cette vente n'est pas sur ce téléphone.")).toBeTruthy();
});

describe('change due', () => {
  const openChange = async () => {
    await sell(1500);
    await runSyncCycle(httpTransport);
    return showChange();
  };
  const showChange = async (userId = shop.userId, currency = 'XOF') => {
    const due = (await db.first<ChangeDueRow>('SELECT * FROM change_dues'))!;
    openScreen('ChangeDueDetail', ChangeDueDetailScreen, {
      session: { ...shop, currency },
      params: { ...shop, userId, changeDueId: due.id },
    });
    return screen.findByLabelText('Montant à rendre maintenant');
  };

  test('is returned in cash, in part', async () => {
    fireEvent.changeText(await openChange(), '200');
    await press('Rendre la monnaie');
    await press('Confirmer la restitution');
    expect(await receiptParams('ChangeReturnReceipt')).toMatchObject({
      amountReturned: 200,
      remainingDue: 300,
    });
    expect(await till()).toBe(1300);
  });

  test('is returned by the first press, though the phone is still looking for earlier payments', async () => {
    await openChange();
    screen.unmount();
    const isShown = showChange();
    void db.transaction(() => new Promise((resolve) => setTimeout(resolve, 500)));
    await isShown;
    await press('Rendre la monnaie');
    await press('Confirmer la restitution');
    expect(await receiptParams('ChangeReturnReceipt')).toMatchObject({ amountReturned: 500 });
  });

  test('is paid into the wallet once, though the reply is lost and the next press comes after a restart', async () => {
    fireEvent.changeText(await openChange(), '200');
    await press('Rendre la monnaie');
    service.fail({ path: '/change-dues/*', lose: 'reply' });
    service.fail({ path: '/sync/pull', lose: 'request' });
    jest.mocked(console.warn).mockClear();
    await press(/^Payer dans le portefeuille de Awa/);
    expect(await screen.findByText(/^Échec du paiement : Connexion impossible/)).toBeTruthy();
    await waitFor(() =>
      expect(screen.getByRole('button', { name: 'Confirmer la restitution' })).toBeEnabled(),
    );
    expect(screen.getByDisplayValue('200')).toBeTruthy();
    // The phone has asked what came of it.
    await waitFor(() =>
      expect(console.warn).toHaveBeenCalledWith('[pullSync] pull interrompu', expect.anything()),
    );

    screen.unmount();
    service.recover();
    service.fail({ path: '/sync/pull', lose: 'request' });
    fireEvent.changeText(await showChange(), '300');
    await press('Rendre la monnaie');
    await waitFor(() =>
      expect(screen.getByRole('button', { name: /^Payer dans le portefeuille/ })).toBeEnabled(),
    );
    await press(/^Payer dans le portefeuille de Awa/);
    expect(await receiptParams('ChangeReturnReceipt')).toMatchObject({
      amountReturned: 200,
      remainingDue: 300,
      walletNetAmount: 190,
    });
    service.recover();
    await pullForUser(shop.businessId, shop.userId);
    expect(await returned()).toBe(200);
    expect(await till()).toBe(1500);
  });

  test('goes into the wallet only by who holds the till, and in cash by all', async () => {
    await sell(1500);
    await runSyncCycle(httpTransport);
    await showChange(await hire(shop, '+22890112299'));
    await press('Rendre la monnaie');
    expect(await screen.findByRole('button', { name: 'Confirmer la restitution' })).toBeEnabled();
    // By then the owner would be offered it.
    await act(() => new Promise((resolve) => setTimeout(resolve, 300)));
    expect(screen.queryByRole('button', { name: /^Payer dans le portefeuille/ })).toBeNull();
    screen.unmount();
    await showChange();
    await press('Rendre la monnaie');
    await screen.findByRole('button', { name: /^Payer dans le portefeuille/ });
  });

  test('in another currency stays out of wallets, which are in F', async () => {
    await sell(1500);
    await showChange(shop.userId, 'GHS');
    await press('Rendre la monnaie');
    // By then it would be offered.
    await act(() => new Promise((resolve) => setTimeout(resolve, 300)));
    expect(screen.getByRole('button', { name: 'Confirmer la restitution' })).toBeEnabled();
    expect(screen.queryByRole('button', { name: /^Payer dans le portefeuille/ })).toBeNull();
  });

  test('that went out without an answer is not offered again once the pull has brought it', async () => {
    await openChange();
    await press('Rendre la monnaie');
    service.fail({ path: '/change-dues/*', lose: 'reply' });
    await press(/^Payer dans le portefeuille de Awa/);
    expect(await screen.findByRole('button', { name: 'Rendre la monnaie' })).toBeDisabled();
    expect(screen.getByText('Monnaie entièrement rendue')).toBeTruthy();
    await waitFor(() => expect(screen.queryByText(/^Échec/)).toBeNull());
    expect([await returned(), await till()]).toEqual([500, 1500]);
  });

  test.each([
    ['whose reply was lost', { lose: 'reply' }],
    ['that is still on its way', { delayMs: 700 }],
  ] as const)('is read again after a payment %s, when the screen opens anew', async (_, failure) => {
    await openChange();
    await press('Rendre la monnaie');
    service.fail({ path: '/change-dues/*', ...failure });
    service.fail({ path: '/sync/pull', lose: 'request' });
    await press(/^Payer dans le portefeuille de Awa/);
    screen.unmount();
    service.recover();
    await showChange();
    expect(await screen.findByText('Monnaie entièrement rendue')).toBeTruthy();
    await waitFor(async () => expect(await returned()).toBe(500));
    expect(await till()).toBe(1500);
  });

  test('that another phone has paid a moment ago is no longer offered', async () => {
    await sell(1500);
    await runSyncCycle(httpTransport);
    const due = (await db.first<ChangeDueRow>('SELECT * FROM change_dues'))!;
    expect(await payChangeDueWallet(due.id, 500, 'of another phone')).toMatchObject({ success: true });
    await showChange();
    expect(await screen.findByText('Monnaie entièrement rendue')).toBeTruthy();
    expect(screen.getByRole('button', { name: 'Rendre la monnaie' })).toBeDisabled();
  });

  test('that another phone has paid is not handed over in cash before a slow line has told of it', async () => {
    await openChange();
    screen.unmount();
    const due = (await db.first<ChangeDueRow>('SELECT * FROM change_dues'))!;
    expect(await payChangeDueWallet(due.id, 500, 'of a quick phone')).toMatchObject({ success: true });
    service.fail({ path: '/sync/pull', delayMs: 1000, times: 1 });
    await showChange();
    await press('Rendre la monnaie');
    await press('Confirmer la restitution');
    expect(await screen.findByText('Monnaie entièrement rendue')).toBeTruthy();
    await waitFor(() => expect(screen.getByRole('button', { name: 'Rendre la monnaie' })).toBeDisabled());
    expect([await returned(), await till()]).toEqual([500, 1500]);
  });

  test('that another phone has paid while this one was already pulling is not handed over in cash', async () => {
    await sell(1500);
    await runSyncCycle(httpTransport);
    const due = (await db.first<ChangeDueRow>('SELECT * FROM change_dues'))!;
    const rewrite = async (text: string) => {
      await payChangeDueWallet(due.id, 500, 'of a quick phone');
      await new Promise((resolve) => setTimeout(resolve, 1000));
      return text;
    };
    service.fail({ path: '/sync/pull', rewrite, times: 1 });
    const pulling = pullForUser(shop.businessId, shop.userId);
    await showChange();
    await press('Rendre la monnaie');
    await press('Confirmer la restitution');
    await pulling;
    await waitFor(() => expect(screen.getByRole('button', { name: 'Rendre la monnaie' })).toBeDisabled());
    expect([await returned(), await till()]).toEqual([500, 1500]);
  });

  test('that may have reached the wallet is handed over in cash only by who wants that', async () => {
    await openChange();
    await press('Rendre la monnaie');
    service.fail({ path: '/change-dues/*', lose: 'reply' });
    service.fail({ path: '/sync/*', lose: 'request' });
    await press(/^Payer dans le portefeuille de Awa/);
    await screen.findByText(/^Échec du paiement/);
    await waitFor(() =>
      expect(screen.getByRole('button', { name: 'Confirmer la restitution' })).toBeEnabled(),
    );
    await press('Confirmer la restitution');
    await screen.findByText(/^Connexion impossible : on ne sait pas encore si les 500.F sont arrivés/);
    await press('Attendre');
    expect([await returned(), await till()]).toEqual([0, 1500]);
  });

  test('that an older version may have paid into the wallet is asked about too', async () => {
    await sell(1500);
    const due = (await db.first<ChangeDueRow>('SELECT * FROM change_dues'))!;
    await writeItem(`sorimo_payment_change-due_${due.id}`, `old-key ${Date.now()}`);
    service.fail({ path: '/sync/*', lose: 'request' });
    await showChange();
    await press('Rendre la monnaie');
    // While the phone looks for that payment, a press does nothing.
    const confirm = () => screen.getByRole('button', { name: 'Confirmer la restitution' });
    await waitFor(() => {
      fireEvent.press(confirm());
      screen.getByText(/^Connexion impossible : on ne sait pas encore si les 500.F sont arrivés/);
    });
    await press('Attendre');
    service.recover();
    await waitFor(() => expect(confirm()).toBeEnabled());
    await press('Confirmer la restitution');
    expect(await receiptParams('ChangeReturnReceipt')).toMatchObject({ amountReturned: 500 });
  });

  test('that went into the wallet is not handed over in cash as well while the line is dead', async () => {
    await openChange();
    await press('Rendre la monnaie');
    service.fail({ path: '/change-dues/*', delayMs: 300 });
    await press(/^Payer dans le portefeuille de Awa/);
    // Asked before the money went out, it knows nothing of it.
    expect(await pullForUser(shop.businessId, shop.userId)).toMatchObject({ success: true });
    service.fail({ path: '/sync/pull', lose: 'request' });
    await receiptParams('ChangeReturnReceipt');
    screen.unmount();
    await showChange();
    await press('Rendre la monnaie');
    await press('Confirmer la restitution');
    expect(await screen.findByText(/^Connexion impossible/)).toBeTruthy();
    expect(await till()).toBe(1500);
  });

  test('that two phones have handed over says what was too much, on its page and on that of the sale', async () => {
    await sell(1500);
    const due = (await db.first<ChangeDueRow>('SELECT * FROM change_dues'))!;
    await returnChange(due.id, 500, shop.userId);
    const given = (await db.first<ChangeReturnRow>('SELECT * FROM change_returns'))!;
    await insertRow(db, 'change_returns', { ...given, id: 'of another phone', amount: 420 });
    await showChange();
    expect(screen.getByText('420 F rendus en trop')).toBeTruthy();
    const params = { ...shop, saleId: due.sale_id };
    openScreen('SaleDetail', SaleDetailScreen, { session: shop, params });
    expect(await screen.findByText('420 F rendus en trop')).toBeTruthy();
  });

  test.each([
    ['before', null],
    ['while', /^500 F rendus en trop$/],
  ])(
    'that was handed over %s the sale was cancelled is too much only if it was given back besides',
    async (when, told) => {
      await sell(1500);
      const due = (await db.first<ChangeDueRow>('SELECT * FROM change_dues'))!;
      if (when === 'before') await returnChange(due.id, 500, shop.userId);
      await cancelSale(due.sale_id, shop.userId);
      const at = new Date().toISOString();
      if (when === 'while') {
        await insertRow(db, 'change_returns', {
          ...{ id: 'of another phone', business_id: shop.businessId, change_due_id: due.id, amount: 500 },
          ...{ return_date: at, created_by_user_id: shop.userId, created_at: at },
        });
      }
      const params = { ...shop, saleId: due.sale_id };
      openScreen('SaleDetail', SaleDetailScreen, { session: shop, params });
      await screen.findByText('Vente annulée');
      if (told) expect(screen.getByText(told)).toBeTruthy();
      else expect(screen.queryByText(/rendus en trop/)).toBeNull();
    },
  );

  // Stands last: what is still on its way then would hold up the next test.
  test('that may have reached the wallet keeps nobody waiting for a line that stalls', async () => {
    await sell(1500);
    const due = (await db.first<ChangeDueRow>('SELECT * FROM change_dues'))!;
    await writeItem(`sorimo_payment_change-due_${due.id}`, `old-key ${Date.now()}`);
    service.fail({ path: '/sync/*', delayMs: 10_000 });
    await showChange();
    await press('Rendre la monnaie');
    await waitFor(() =>
      expect(screen.getByRole('button', { name: 'Confirmer la restitution' })).toBeEnabled(),
    );
    await press('Confirmer la restitution');
    await screen.findByText(/on ne sait pas encore si les 500.F sont arrivés/);
    await press('Attendre');
    expect(await till()).toBe(1500);
  });
});
