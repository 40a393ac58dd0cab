import type { Route } from 'playwright-core';
import type { ArticleRow } from '@/db/rows';
import { createAccount, findAccount, isPassword } from '../../local-service/accounts/accounts';
import type { ServiceDatabase } from '../../local-service/database';
import { DEMO_OWNER } from '../../local-service/demo/people';
import { addDemoShop } from '../../local-service/demo/shop';
import { findOrStartConversation } from '../../local-service/network/conversations';
import { findRecord, listRecords } from '../../local-service/records';
import { accounts, giveMoney } from '../../local-service/wallet/ledger';
import { setOperator } from '../../local-service/wallet/operators';
import { setFirstPin } from '../../local-service/wallet/pin';
import { addArticle, addShop, type ServerShop } from './support/employees';
import { signIn } from './support/people';
import { loseNextReply, openPhone, openRoute, openService, type Phone, photograph } from './support/world';

// Whatever the line does, what is asked for happens once, and the screen says what is true.

const PIN = '482915';
const NEW_PASSWORD = 'Lagune2026!';
const SLUG = 'chez-efua';
const CUSTOMER = '+22890214578';

let db: ServiceDatabase;
let phone: Phone;
let userId: string;
let businessId: string;
let seller: ServerShop;
let talk: string;
/** The change that is being paid. */
let changeDueId: string;

const button = (name: string | RegExp) => phone.page.getByRole('button', { name }).last();
const press = (name: string | RegExp) => button(name).click();
const type = (name: string | RegExp, text: string) =>
  phone.page.getByRole('textbox', { name }).last().fill(text);
const see = (text: string | RegExp) => phone.page.getByText(text).locator('visible=true').last().waitFor();
const open = (name: string, params: object = {}) => openRoute(phone, name, { businessId, userId, ...params });
const count = (query: string, ...values: unknown[]) =>
  db
    .prepare<unknown[], number>(`SELECT count(*) FROM ${query}`)
    .pluck()
    .get(...values)!;

beforeAll(async () => {
  db = (await openService()).db;
  await addDemoShop(db);
  setOperator(db, 'SUCCESSFUL');
  userId = findAccount(db, 'pseudo', DEMO_OWNER.pseudo)!.user_id;
  businessId = db
    .prepare<string[], string>(
      `SELECT id FROM records WHERE type = 'BUSINESS' AND body ->> 'owner_user_id' = ?`,
    )
    .pluck()
    .get(userId)!;
  giveMoney(db, accounts.wallet(userId), 100_000);
  giveMoney(db, accounts.business(businessId), 100_000);
  setFirstPin(db, userId, PIN);
  // A customer who is owed change, three times, has a wallet.
  createAccount(db, { firstName: 'Ama', phoneNumber: CUSTOMER });

  seller = await addShop('Chez Efua', { status: 'ACTIVE', boutique_active: 1, boutique_slug: SLUG });
  const service = { article_type: 'SERVICE', selling_price: 5000, reservation_price: 2000 } as const;
  const articles: Partial<ArticleRow>[] = [
    { name: 'Riz parfumé', selling_price: 1500 },
    { name: 'Huile rouge', selling_price: 900 },
    { ...service, name: 'Coiffure' },
  ];
  for (const article of articles) await addArticle(seller, article);
  talk = findOrStartConversation(db, { from: userId, to: seller.ownerId }).id;

  phone = await openPhone();
  phone.page.setDefaultTimeout(15_000);
  await signIn(phone, DEMO_OWNER.pseudo, DEMO_OWNER.password);
  await button(/^Vendre/).waitFor();
});

async function fillCart(name: string): Promise<void> {
  await open('Boutique', { slug: SLUG });
  await button(new RegExp(`^${name}, `)).click({ delay: 800 });
  await press('Valider ma commande');
}

async function orderGoods(name: string): Promise<void> {
  await fillCart(name);
  await see(/^Solde \d/);
  await press('Demain');
}

const messages = (content: string) =>
  count('messages WHERE conversation_id = ? AND content = ?', talk, content);
const payments = (kind: string) => count('wallet_payments WHERE user_id = ? AND kind = ?', userId, kind);

interface Wish {
  /** Up to the last press. */
  fill: () => Promise<unknown>;
  last: string | RegExp;
  /** Whose reply is lost. */
  path: string;
  /** What the screen says then, if not that there was no answer. */
  lost?: RegExp;
  happened: () => number;
  /** What the next visit shows after the same press. */
  told: string | RegExp | (() => Promise<unknown>);
  /** Where the phone has heard by itself that it happened: the way to the screen, which offers no press any more. */
  look?: () => Promise<unknown>;
}

/** Back on the home screen, as after any success. */
const isClosed = () => button(/^Vendre/).waitFor();

const WISHES: Record<string, Wish> = {
  payment: {
    fill: () => orderGoods('Riz parfumé'),
    last: /^Payer · /,
    path: '/pay-wallet',
    happened: () => count(`orders WHERE payment_status = 'PAYEE' AND buyer_id = ?`, userId),
    told: /^Cet achat est déjà payé/,
  },
  booking: {
    fill: async () => {
      await fillCart('Coiffure');
      await press('Demain');
      await press('10:00');
      await phone.page.getByRole('checkbox').last().click();
    },
    last: /^Réserver — /,
    path: '/pay-wallet',
    happened: () => count(`orders WHERE payment_status = 'RESERVATION_PAYEE' AND buyer_id = ?`, userId),
    told: /^Cet achat est déjà payé/,
  },
  'order on delivery': {
    fill: async () => {
      await orderGoods('Huile rouge');
      await phone.page.getByRole('radio', { name: 'Paiement à la livraison' }).last().click();
    },
    last: 'Valider ma commande',
    path: '/messages',
    happened: () => count(`orders WHERE payment_status = 'NON_PAYEE' AND buyer_id = ?`, userId),
    told: /^Votre commande à Chez Efua du .* Les deux n’en font qu’une/,
  },
  transfer: {
    fill: async () => {
      await open('VirementCommerce');
      await see(`Vers : ${findRecord(db, 'BUSINESS', businessId)!.row.business_name}`);
      await type(/^Montant/, '6000');
    },
    last: /^Virer 6/,
    path: '/wallet/transfer-to-business',
    happened: () => payments('TRANSFER'),
    told: /rien de plus n’a été envoyé/,
  },
  withdrawal: {
    fill: async () => {
      await open('RetirerArgent');
      await type(/^Montant/, '2000');
      await type('Numéro Mobile Money', '01 97 00 00 00');
      await press(/^Retirer 2/);
      for (const digit of PIN.slice(0, -1)) await press(new RegExp(`^${digit}$`));
    },
    last: new RegExp(`^${PIN.at(-1)}$`),
    path: '/wallet/withdraw',
    happened: () => payments('WITHDRAWAL'),
    told: /rien de plus n’a été envoyé/,
  },
  deposit: {
    fill: async () => {
      await open('AjouterArgent');
      await type(/^Montant/, '10000');
      await type('Numéro Mobile Money', '01 97 00 00 00');
    },
    last: /^Payer 10/,
    path: '/wallet/deposit',
    happened: () => payments('DEPOSIT'),
    told: /rien de plus n’a été envoyé/,
  },
  'change into a wallet': {
    fill: offerChange,
    last: /^Payer dans le portefeuille/,
    path: '/pay-wallet',
    // The phone asks at once what came of it: on a quick line, the failure is gone before anybody has read it.
    lost: /Connexion impossible|Versements déjà effectués/i,
    happened: () => listRecords(db, 'CHANGE_RETURN', businessId).length,
    told: 'Monnaie entièrement rendue',
    look: () => open('ChangeDueDetail', { changeDueId }),
  },
  message: {
    fill: async () => {
      await open('InteractionDetail', { interactionId: talk });
      await type('Écrire un message...', 'Oui');
    },
    last: 'Envoyer',
    path: '/messages',
    happened: () => messages('Oui'),
    told: async () => {
      await see('Oui');
      await phone.page.waitForFunction(() =>
        Array.from(document.querySelectorAll('textarea')).every(({ value }) => !value.includes('Oui')),
      );
    },
    look: () => open('InteractionDetail', { interactionId: talk }),
  },
  receipt: {
    fill: () => open('ShareToConversation', { content: 'Reçu R-1', attachmentFileName: 'recu-R-1.pdf' }),
    last: /^Efua|^Awa/,
    path: '/messages',
    happened: () => messages('Reçu R-1'),
    told: isClosed,
  },
  position: {
    fill: () => open('ShareLocation', { interactionId: talk, myIdentityId: userId }),
    last: 'Envoyer cette position',
    path: '/messages',
    happened: () => messages('📍 Position partagée'),
    told: isClosed,
  },
  complaint: {
    fill: async () => {
      const sourceEntityId = db
        .prepare<string[], string>('SELECT id FROM orders WHERE buyer_id = ? AND business_id = ?')
        .pluck()
        .get(userId, seller.businessId);
      const order = { businessId: seller.businessId, sourceType: 'ORDER', sourceEntityId };
      await open('Complaint', { ...order, plaintiffIdentityId: userId });
      await press('Choisissez un motif');
      await press('Autre problème');
    },
    last: 'Envoyer le signalement',
    path: '/complaints',
    happened: () => count('complaints WHERE plaintiff_id = ?', userId),
    told: 'Votre signalement a bien été envoyé.',
  },
  'new role': {
    fill: () => invite('Livreur', '90112241'),
    last: /^Créer ce poste/,
    path: '/permission-roles',
    happened: () => count(`permission_roles WHERE name = 'Livreur'`),
    told: 'Invitation envoyée',
  },
  'new position': {
    fill: () => invite('Caissier', '90112242'),
    last: /^Créer ce poste/,
    path: '/job-positions',
    happened: () =>
      count(`job_positions WHERE label = 'Caissier'`) * count(`permission_roles WHERE name = 'Caissier'`),
    told: 'Invitation envoyée',
  },
  password: {
    fill: async () => {
      await open('Settings');
      await press(/^Mot de passe/);
      await type('Mot de passe actuel', DEMO_OWNER.password);
      await type('Nouveau mot de passe', NEW_PASSWORD);
      await type('Confirmez le mot de passe', NEW_PASSWORD);
    },
    last: 'Confirmer',
    path: '/auth/set-password',
    happened: () => Number(isPassword(findAccount(db, 'user_id', userId) ?? null, NEW_PASSWORD)),
    told: () => button('Confirmer').waitFor({ state: 'detached' }),
  },
  number: {
    fill: async () => {
      await open('Settings');
      await press(/^Téléphone/);
      await type('Mot de passe actuel', NEW_PASSWORD);
      await press('Confirmer');
      await type('Numéro de téléphone', '90112277');
    },
    last: 'Enregistrer',
    path: '/auth/change-phone',
    happened: () => count(`accounts WHERE phone_number LIKE '%90112277' AND user_id = ?`, userId),
    told: () => button(/^Téléphone, .*90112277/).waitFor(),
  },
};

/** What is still owed to the customer, up to the choice of how it is handed over. */
async function offerChange(): Promise<void> {
  const customer = listRecords(db, 'CUSTOMER', businessId).find(
    ({ phone_number }) => phone_number === CUSTOMER,
  );
  changeDueId = listRecords(db, 'CHANGE_DUE', businessId).find(
    ({ customer_id, status }) => customer_id === customer?.id && status === 'OPEN',
  )!.id;
  await open('ChangeDueDetail', { changeDueId });
  await press('Rendre la monnaie');
}

async function invite(position: string, number: string): Promise<void> {
  await open('InviteEmployeeForm');
  await press('+ Nouveau poste');
  await type('Nom du poste', position);
  await type('Numéro de téléphone', number);
}

beforeEach(() => phone.restart());

test.each(Object.entries(WISHES))(
  '%s: asked for again after a lost reply and a restart',
  async (name, wish) => {
    const { fill, last, path, lost = /Connexion impossible/, happened, told, look } = wish;
    const before = happened();
    await fill();
    await loseNextReply(phone, path);
    await press(last);
    await see(lost);
    expect(happened()).toBe(before + 1);

    await phone.restart();
    if (look) await look();
    else {
      await fill();
      await press(last);
    }
    await (typeof told === 'function' ? told() : see(told));
    await photograph(phone, `once-${name.replaceAll(' ', '-')}`);
    expect(happened()).toBe(before + 1);
    await phone.restart();
  },
);

/** The next payment reaches the service only after a while, or never. */
async function delayPayment(delay: 'stalls' | 'dies'): Promise<void> {
  const hold = async (route: Route) => {
    if (delay === 'stalls') await new Promise((resolve) => setTimeout(resolve, 4000));
    await (delay === 'stalls' ? route.continue() : route.abort()).catch(() => {});
  };
  await phone.page.route('**/pay-wallet', hold, { times: 1 });
}

describe.each(['stalls', 'dies'] as const)('on a line that %s, whoever chooses another way', (delay) => {
  test('is asked before goods that may be paid are ordered on delivery', async () => {
    const name = delay === 'stalls' ? 'Riz parfumé' : 'Huile rouge';
    const orders = () => count('messages WHERE sender_id = ? AND content LIKE ?', userId, `%${name}%`);
    await orderGoods(name);
    await delayPayment(delay);
    await press(/^Payer · /);
    if (delay === 'dies') {
      // Of the one that stalled, nobody was there to hear whether it has arrived.
      await see(/^Votre paiement de .* est (peut-être encore en route|bien passé)/);
      await phone.page.waitForTimeout(300);
      await press('Commander quand même');
      await see(/^Connexion impossible/);
    }
    await phone.page.waitForTimeout(500);
    await press('Retour');
    await press('Valider ma commande');
    await see(/^Solde \d/);
    await press('Demain');
    await phone.page.getByRole('radio', { name: 'Paiement à la livraison' }).last().click();
    const before = orders();
    await press('Valider ma commande');
    await see(/^Votre paiement de .* est peut-être encore en route/);
    await photograph(phone, `once-asked-${delay}`);
    await phone.page.waitForTimeout(300);
    await press('Attendre');
    expect(orders()).toBe(before);
  });

  test('hands over in cash only what has not gone into the wallet', async () => {
    await offerChange();
    await delayPayment(delay);
    if (delay === 'dies') await phone.page.route('**/sync/**', (route) => route.abort());
    await press(/^Payer dans le portefeuille/);
    await phone.page.waitForTimeout(500);
    await press('Retour');
    await open('ChangeDueDetail', { changeDueId });
    if (delay === 'stalls') await see('Monnaie entièrement rendue');
    else {
      await press('Rendre la monnaie');
      await press('Confirmer la restitution');
      await see(/on ne sait pas encore si/);
      await phone.page.unroute('**/sync/**');
    }
    await photograph(phone, `once-cash-${delay}`);
  });
});
