/*
 * Checks that a request repeated after a bad connection takes effect once. A table of wishes feeds
 * one test, which loses the reply to the last press, restarts the phone, goes the same way again
 * and compares counts on the service before and after. Two further tests hold a payment up, or cut
 * it off, and then try another way of paying. The service, the phone and both shops are set up
 * once and shared, so the tests build on each other and must run in the order written.
 */
import { randomUUID } from 'node:crypto';
import type { ArticleRow } from '@/db/rows';
import { createAccount, findAccount, isPassword } from '../../local-service/accounts/accounts';
import type { ServiceDatabase } from '../../local-service/database';
import { CUSTOMERS } from '../../local-service/demo/goods';
import { DEMO_OWNER } from '../../local-service/demo/people';
import { addDemoShop } from '../../local-service/demo/shop';
import { findOrStartConversation } from '../../local-service/network/conversations';
import { DEMO_PLACE } from '../../local-service/network/neighbourhood';
import { findRecord, listRecords, saveRecord } from '../../local-service/records';
import { accounts, giveMoney } from '../../local-service/wallet/ledger';
import { setOperator } from '../../local-service/wallet/operators';
import { setFirstPin } from '../../local-service/wallet/pin';
import { chooseTomorrow, putIntoCart } from './support/buying';
import { addArticle, addShop, openDemoOwner, type ServerShop } from './support/employees';
import { typeSentCode } from './support/people';
import { button, press, read, type } from './support/screen';
import { loseNextReply, meetNextPost, openRoute, openService, type Phone, photograph } from './support/world';

// Whatever the line does, what is asked for happens once, and the screen says what is true.

const PIN = '482915';
/**
 * Once the password wish has run, this is the owner's password, and typeNumber signs with it. The
 * number wish must therefore come later.
 */
const NEW_PASSWORD = 'Lagune2026!';
const SLUG = 'chez-efua';

let db: ServiceDatabase;
let phone: Phone;
let userId: string;
let businessId: string;
let seller: ServerShop;
let talk: string;
let changesDue: string[];
/** The change that is being paid. */
let changeDueId: string;

/**
 * Adds the owner's ids to each route. The params come last, so a caller can replace either id.
 */
const open = (name: string, params: object = {}) => openRoute(phone, name, { businessId, userId, ...params });
/**
 * The query goes into the SQL as it stands and must be text written in this file; values are bound
 * to its question marks.
 */
const count = (query: string, ...values: unknown[]) =>
  db
    .prepare<unknown[], number>(`SELECT count(*) FROM ${query}`)
    .pluck()
    .get(...values)!;

// The steps depend on each other: the ids come from the demo shop, the money and the PIN need the
// user id, and oweChange needs the business id. The phone is opened once the service's side is
// laid out.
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
  // Both balances are well above the sums used below, such as the transfer of 6000, so that no
  // wish fails for want of money.
  giveMoney(db, accounts.wallet(userId), 100_000);
  giveMoney(db, accounts.business(businessId), 100_000);
  setFirstPin(db, userId, PIN);
  oweChange();

  seller = await addShop('Chez Efua', { status: 'ACTIVE', boutique_active: 1, boutique_slug: SLUG });
  // A booking pays 2000 of the 5000 in advance, so it ends in a payment status of its own and is
  // not counted with the paid goods.
  const service = { article_type: 'SERVICE', selling_price: 5000, reservation_price: 2000 } as const;
  const articles: Partial<ArticleRow>[] = [
    { name: 'Riz parfumé', selling_price: 1500 },
    { name: 'Huile rouge', selling_price: 900 },
    { ...service, name: 'Coiffure' },
  ];
  for (const article of articles) await addArticle(seller, article);
  talk = findOrStartConversation(db, { from: userId, to: seller.ownerId }).id;

  phone = await openDemoOwner();
});

/** Somebody who has a wallet is owed change three times: what the shop has sold besides differs from day to day. */
function oweChange(): void {
  // The account is created with the customer's own phone number, which is what ties the customer
  // in the shop's list to somebody with a wallet.
  const { name, phone: phoneNumber } = CUSTOMERS[1]!;
  createAccount(db, { firstName: name, phoneNumber });
  const customer = listRecords(db, 'CUSTOMER', businessId).find((row) => row.phone_number === phoneNumber);
  const change = listRecords(db, 'CHANGE_DUE', businessId).find(
    ({ customer_id, status }) => customer_id === customer!.id && status === 'OPEN',
  )!;
  // One change is for the wish below and one for each of the two cash tests. The first keeps its
  // id and is saved over itself; the other two are copies under new ids.
  changesDue = [change.id, randomUUID(), randomUUID()];
  for (const id of changesDue) saveRecord(db, 'CHANGE_DUE', { ownerId: businessId, row: { ...change, id } });
}

/**
 * Stops where goods and services part: orderGoods goes on to choose tomorrow, while the booking
 * picks its own day and hour.
 */
async function fillCart(name: string): Promise<void> {
  await open('Boutique', { slug: SLUG });
  await putIntoCart(phone, name);
  await press(phone, 'Valider ma commande');
}

async function orderGoods(name: string): Promise<void> {
  await fillCart(name);
  await chooseTomorrow(phone);
}

/**
 * Counts by the exact text within one conversation, so wishes that send messages need different
 * texts.
 */
const messages = (content: string) =>
  count('messages WHERE conversation_id = ? AND content = ?', talk, content);
const payments = (kind: string) => count('wallet_payments WHERE user_id = ? AND kind = ?', userId, kind);

interface Wish {
  /** Up to the last press. */
  fill: () => Promise<unknown>;
  /**
   * The press that sends the request. Without a look, it is made a second time after the restart,
   * and then it must add nothing.
   */
  last: string | RegExp;
  /** Whose reply is lost. */
  path: string;
  /** What the screen says then, if not that there was no answer. */
  lost?: RegExp;
  /**
   * A count taken on the service, never from the screen. It must go up by exactly one over both
   * visits.
   */
  happened: () => number;
  /** What the next visit shows after the same press. */
  told: string | RegExp | (() => Promise<unknown>);
  /** Where the phone has heard by itself that it happened: the way to the screen, which offers no press any more. */
  look?: () => Promise<unknown>;
}

/** Back on the home screen, as after any success. */
const isClosed = () => button(phone, /^Vendre/).waitFor();

/**
 * The sequence matters, and Object.entries keeps it for names like these: the complaint needs an
 * order that an earlier wish has placed, and the number needs the password set just before.
 */
const WISHES: Record<string, Wish> = {
  payment: {
    fill: () => orderGoods('Riz parfumé'),
    last: /^Payer · /,
    path: '/pay-wallet',
    // Paid goods, bookings and orders on delivery share one table, and the payment status keeps
    // their counts apart.
    happened: () => count(`orders WHERE payment_status = 'PAYEE' AND buyer_id = ?`, userId),
    told: /^Cet achat est déjà payé/,
  },
  booking: {
    fill: async () => {
      await fillCart('Coiffure');
      await press(phone, 'Demain');
      await press(phone, '10:00');
      await phone.page.getByRole('checkbox').last().click();
    },
    last: /^Réserver — /,
    path: '/pay-wallet',
    happened: () => count(`orders WHERE payment_status = 'RESERVATION_PAYEE' AND buyer_id = ?`, userId),
    told: /^Cet achat est déjà payé/,
  },
  'order on delivery': {
    // Nothing is paid on this way, so the order travels as a message and not through the payment
    // path.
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
      // Waits until the screen names the shop that will receive the money before an amount is
      // typed.
      await read(phone, `Vers : ${findRecord(db, 'BUSINESS', businessId)!.row.business_name}`);
      await type(phone, /^Montant/, '6000');
    },
    last: /^Virer 6/,
    path: '/wallet/transfer-to-business',
    happened: () => payments('TRANSFER'),
    told: /rien de plus n’a été envoyé/,
  },
  withdrawal: {
    fill: async () => {
      await open('RetirerArgent');
      await type(phone, /^Montant/, '2000');
      await type(phone, 'Numéro Mobile Money', '01 97 00 00 00');
      await press(phone, /^Retirer 2/);
      // Enters all digits but the last, here 4, 8, 2, 9 and 1. The final 5 is the press that sends
      // the withdrawal, so it belongs in last.
      for (const digit of PIN.slice(0, -1)) await press(phone, new RegExp(`^${digit}$`));
    },
    last: new RegExp(`^${PIN.at(-1)}$`),
    path: '/wallet/withdraw',
    happened: () => payments('WITHDRAWAL'),
    told: /rien de plus n’a été envoyé/,
  },
  deposit: {
    fill: async () => {
      await open('AjouterArgent');
      await type(phone, /^Montant/, '10000');
      await type(phone, 'Numéro Mobile Money', '01 97 00 00 00');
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
    // Opens the change that was paid. Calling fill again would go on to the next one still open.
    look: () => open('ChangeDueDetail', { changeDueId }),
  },
  message: {
    fill: async () => {
      await open('InteractionDetail', { interactionId: talk });
      await type(phone, 'Écrire un message...', 'Oui');
    },
    last: 'Envoyer',
    path: '/messages',
    happened: () => messages('Oui'),
    // Seeing the text is not enough, since it could be a draft. No text field may still hold it,
    // or it could be sent a second time.
    told: async () => {
      await read(phone, 'Oui');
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
    // The browser needs the permission and the position before the screen asks for them.
    fill: async () => {
      await phone.page.context().grantPermissions(['geolocation']);
      await phone.page.context().setGeolocation(DEMO_PLACE);
      await open('ShareLocation', { interactionId: talk, myIdentityId: userId });
    },
    last: 'Envoyer cette position',
    path: '/messages',
    happened: () => messages('📍 Position partagée'),
    told: isClosed,
  },
  complaint: {
    fill: async () => {
      // Takes an order that the wishes above have left in this shop. Run by itself, the complaint
      // would find none.
      const sourceEntityId = db
        .prepare<string[], string>('SELECT id FROM orders WHERE buyer_id = ? AND business_id = ?')
        .pluck()
        .get(userId, seller.businessId);
      const order = { businessId: seller.businessId, sourceType: 'ORDER', sourceEntityId };
      await open('Complaint', { ...order, plaintiffIdentityId: userId });
      await press(phone, 'Choisissez un motif');
      await press(phone, 'Autre problème');
    },
    last: 'Envoyer le signalement',
    path: '/complaints',
    happened: () => count('complaints WHERE plaintiff_id = ?', userId),
    told: 'Votre signalement a bien été envoyé.',
  },
  'new role': {
    // This wish and the next fill in the same form and make the same press, but lose the reply of
    // a different request: first that for the role, then that for the position.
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
    // The product is 1 only if there is one of each. A missing half gives 0, and a doubled role
    // gives 2.
    happened: () =>
      count(`job_positions WHERE label = 'Caissier'`) * count(`permission_roles WHERE name = 'Caissier'`),
    told: 'Invitation envoyée',
  },
  password: {
    // The second visit types the old password again, although the service has already taken the
    // new one. The form must close all the same.
    fill: async () => {
      await open('Settings');
      await press(phone, /^Mot de passe/);
      await type(phone, 'Mot de passe actuel', DEMO_OWNER.password);
      await type(phone, 'Nouveau mot de passe', NEW_PASSWORD);
      await type(phone, 'Confirmez le mot de passe', NEW_PASSWORD);
    },
    last: 'Confirmer',
    path: '/auth/set-password',
    // Turns yes or no into 1 or 0, to fit the same sum as the counts.
    happened: () => Number(isPassword(findAccount(db, 'user_id', userId) ?? null, NEW_PASSWORD)),
    told: () => button(phone, 'Confirmer').waitFor({ state: 'detached' }),
  },
  number: {
    // Enregistrer is pressed twice on this way: typeNumber ends with the press that leads to the
    // code, and the last press hands the code in.
    fill: async () => {
      await typeNumber();
      await typeSentCode(phone, '90112277');
      await photograph(phone, 'once-number-code');
    },
    last: 'Enregistrer',
    path: '/auth/change-phone',
    // It has happened: no other code is asked for.
    look: typeNumber,
    happened: () => count(`accounts WHERE phone_number LIKE '%90112277' AND user_id = ?`, userId),
    told: () => button(phone, /^Téléphone, .*90112277/).waitFor(),
  },
};

/** What is still owed to the customer, up to the choice of how it is handed over. */
async function offerChange(): Promise<void> {
  // Asks the service, not the phone, for the first change still open, and remembers it so that the
  // same one can be opened again later.
  changeDueId = changesDue.find((id) => findRecord(db, 'CHANGE_DUE', id)!.row.status === 'OPEN')!;
  await open('ChangeDueDetail', { changeDueId });
  await press(phone, 'Rendre la monnaie');
}

async function typeNumber(): Promise<void> {
  await open('Settings');
  await press(phone, /^Téléphone/);
  await type(phone, 'Mot de passe actuel', NEW_PASSWORD);
  await press(phone, 'Confirmer');
  await type(phone, 'Numéro de téléphone', '90112277');
  await press(phone, 'Enregistrer');
}

async function invite(position: string, number: string): Promise<void> {
  await open('InviteEmployeeForm');
  await press(phone, '+ Nouveau poste');
  await type(phone, 'Nom du poste', position);
  await type(phone, 'Numéro de téléphone', number);
}

beforeEach(() => phone.restart());

test.each(Object.entries(WISHES))(
  '%s: asked for again after a lost reply and a restart',
  async (name, wish) => {
    const { fill, last, path, lost = /Connexion impossible/, happened, told, look } = wish;
    // The demo shop and earlier tests may have left rows behind, so only the difference counts.
    const before = happened();
    await fill();
    // Set up after the form is filled, so that it catches the request of the last press.
    await loseNextReply(phone, path);
    await press(phone, last);
    await read(phone, lost);
    // The screen reports a failure, yet the service has done the work: this is the gap that the
    // second visit has to close.
    expect(happened()).toBe(before + 1);

    await phone.restart();
    if (look) await look();
    else {
      await fill();
      await press(phone, last);
    }
    await (typeof told === 'function' ? told() : read(phone, told));
    await photograph(phone, `once-${name.replaceAll(' ', '-')}`);
    expect(happened()).toBe(before + 1);
    await phone.restart();
  },
);

describe.each(['stalls', 'dies'] as const)('on a line that %s, whoever chooses another way', (delay) => {
  // Set while holdUpPayment builds its promise, which happens at once, so it may be called as soon
  // as that method has returned.
  let letGo: () => void;
  let hasLeft: Promise<unknown>;

  /** The next payment is held up on its way to the service until it is let go, or never gets there. */
  async function holdUpPayment(): Promise<void> {
    const isFree = new Promise<void>((resolve) => {
      letGo = resolve;
    });
    // Listening starts before the press and is not awaited here; otherwise the request could be
    // gone before anybody looked for it.
    hasLeft = phone.page.waitForRequest('**/pay-wallet');
    await meetNextPost(phone, '/pay-wallet', async (route) => {
      if (delay === 'dies') return route.abort();
      await isFree;
      await route.continue();
    });
  }

  test('is asked before goods that may be paid are ordered on delivery', async () => {
    const name = delay === 'stalls' ? 'Riz parfumé' : 'Huile rouge';
    // The name is looked for anywhere in the text, because an order's message may say more than
    // the article.
    const orders = () => count('messages WHERE sender_id = ? AND content LIKE ?', userId, `%${name}%`);
    await orderGoods(name);
    await holdUpPayment();
    await press(phone, /^Payer · /);
    if (delay === 'dies') {
      // The one that stalled has never arrived.
      await read(phone, /^Votre paiement de .* est peut-être encore en route/);
      await press(phone, 'Commander quand même');
      await read(phone, /^Connexion impossible/);
    }
    // The way back is taken only when the payment is really under way. In this test it is never
    // let go, so a stalled one stays unanswered.
    await hasLeft;
    await press(phone, 'Retour');
    await press(phone, 'Valider ma commande');
    await chooseTomorrow(phone);
    await phone.page.getByRole('radio', { name: 'Paiement à la livraison' }).last().click();
    // Counted just before the press, so that the order sent anyway on the dead line cannot blur
    // the result.
    const before = orders();
    await press(phone, 'Valider ma commande');
    await read(phone, /^Votre paiement de .* est peut-être encore en route/);
    await photograph(phone, `once-asked-${delay}`);
    await press(phone, 'Attendre');
    // Choosing to wait must not send the order on delivery.
    expect(orders()).toBe(before);
  });

  test('hands over in cash only what has not gone into the wallet', async () => {
    await offerChange();
    await holdUpPayment();
    let isDead = delay === 'dies';
    // Reads isDead at each request, so changing the variable restores the line. While it is cut,
    // the phone cannot learn through a sync what became of the payment.
    await phone.page.route('**/sync/**', (route) => (isDead ? route.abort() : route.fallback()));
    await press(phone, /^Payer dans le portefeuille/);
    await hasLeft;
    await press(phone, 'Retour');
    await open('ChangeDueDetail', { changeDueId });
    // Lets the stalled payment go on to the service. On the dead line nobody is waiting for this,
    // and it changes nothing.
    letGo();
    // The payment has now arrived, and the open screen shows the change as settled, leaving no
    // cash to hand over.
    if (delay === 'stalls') await read(phone, 'Monnaie entièrement rendue');
    else {
      await press(phone, 'Rendre la monnaie');
      await press(phone, 'Confirmer la restitution');
      // With payment and sync both cut off, the phone cannot tell whether the wallet was paid, and
      // says so when cash is confirmed.
      await read(phone, /on ne sait pas encore si/);
      isDead = false;
    }
    await photograph(phone, `once-cash-${delay}`);
  });
});
