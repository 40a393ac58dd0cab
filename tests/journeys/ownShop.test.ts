/*
 * Follows three people who start without a shop of their own and checks where the app leaves them:
 * in the employer's shop, or among the shops to buy from. Shops, a membership, an invitation and
 * money are written straight into the service's database, and the phone has to find them through
 * the service. The link chosen after entering a number decides the path, and the number is
 * confirmed on the way. Once a person has a place, the question for a shop's name must stay off
 * the screen, also after a restart.
 */
import { setMember } from '../../local-service/access';
import { findAccount } from '../../local-service/accounts/accounts';
import { createPosition, createRole, invite } from '../../local-service/profile/team';
import { listRecords } from '../../local-service/records';
import { accounts, giveMoney } from '../../local-service/wallet/ledger';
import { chooseTomorrow, putIntoCart } from './support/buying';
import { addArticle, addShop } from './support/employees';
import { createAccount, enterNumber, readGuide, typeNewArticle, typeSentCode } from './support/people';
import { button, press, read, type } from './support/screen';
import { payAtTill } from './support/selling';
import { openPhone, openRoute, openService, type Phone, photograph, syncNow } from './support/world';

// Whoever has no shop of their own comes back to where they belong, and is not asked for a name.

const QUESTION = 'Quel est le nom de votre commerce ?';

const follow = ({ page }: Phone, name: string) => page.getByRole('link', { name }).click();
/**
 * Looks at visible copies of the question, as a hidden one in the page does not count. The answer
 * is immediate, without waiting, so callers first wait for something that shows the screen has
 * settled; otherwise an early false would prove nothing.
 */
const isAsked = ({ page }: Phone) => page.getByText(QUESTION).locator('visible=true').isVisible();

/** Begins with a number that nobody has confirmed. */
async function begin(number: string): Promise<Phone> {
  const phone = await openPhone();
  await enterNumber(phone, number);
  await press(phone, 'Créer un compte avec ce numéro');
  await read(phone, QUESTION);
  return phone;
}

/** By the code that the link has sent for. */
async function confirmNumber(phone: Phone, number: string): Promise<void> {
  // The field appears once the link has led to the confirmation, so the code is not looked for too
  // early.
  await phone.page.getByPlaceholder('000000').waitFor();
  await typeSentCode(phone, number);
  await press(phone, 'Continuer');
}

/** Each time into the employer's shop. */
async function startTwice(phone: Phone): Promise<void> {
  // The second start works from what the first one left on the phone, so a place remembered for
  // one start alone would fail here.
  for (let start = 1; start <= 2; start++) {
    await phone.restart();
    await button(phone, 'Chez Awa').waitFor();
    expect(await isAsked(phone)).toBe(false);
  }
}

test('who had the app before their employer stands in the employer’s shop at each start', async () => {
  const phone = await openPhone();
  const person = await createAccount(phone, 'Kofi Agbeko');
  await read(phone, QUESTION);
  // The account reaches the service before the membership is added there for the same person.
  await syncNow(phone);
  const shop = await addShop('Chez Awa');
  const { db } = await openService();
  // Written on the service alone: the phone has to learn of it when it starts again.
  setMember(db, { businessId: shop.businessId, person });
  await startTwice(phone);
});

test('who began with their number finds the invitation, accepts and sells', async () => {
  const { db } = await openService();
  const number = '0190556677';
  const { businessId } = await addShop('Chez Awa');
  const positionId = createPosition(db, businessId, 'Vendeur', createRole(db, businessId, 'Vendeur', []));
  // The invitation holds the number with its country prefix, +2290190556677, while the person
  // types 0190556677. Both forms have to lead to the same person.
  invite(db, { businessId, phoneNumber: `+229${number}`, positionId, role: 'SELLER' });

  const phone = await begin(number);
  // Without a network the link must say so and stay usable, since the same link is followed again
  // below.
  await phone.setOnline(false);
  await follow(phone, "Je travaille chez quelqu'un");
  await read(phone, /^Connexion difficile/);
  await photograph(phone, 'gate-offline');
  await phone.setOnline(true);
  await follow(phone, "Je travaille chez quelqu'un");
  await confirmNumber(phone, number);
  await read(phone, 'Rôle proposé : Vendeur');
  await photograph(phone, 'invited-by-number');
  await press(phone, 'Accepter');
  await typeNewArticle(phone);
  await press(phone, 'Ajouter à la vente');
  await payAtTill(phone, '1500');
  await read(phone, 'Paiement complet');
  await syncNow(phone);
  // The sale is looked up under the employer's business, so one booked to any other shop would not
  // count.
  expect(listRecords(db, 'SALE', businessId)).toHaveLength(1);
  await startTwice(phone);
});

test('who only buys orders again and again, and is never asked for a shop’s name', async () => {
  const { db } = await openService();
  const number = '0190556688';
  const seller = await addShop('Grossiste', {
    status: 'ACTIVE',
    boutique_active: 1,
    boutique_slug: 'grossiste-2',
  });
  await addArticle(seller, { name: 'Riz parfumé', selling_price: 1500 });

  const phone = await begin(number);
  await follow(phone, 'Je veux seulement acheter');
  await confirmNumber(phone, number);
  await readGuide(phone);
  expect(await isAsked(phone)).toBe(false);
  // Comes after the confirmation because the account is looked up by the confirmed number. The 5
  // 000 has to pay for both orders of an article at 1 500.
  giveMoney(db, accounts.wallet(findAccount(db, 'phone_number', `+229${number}`)!.user_id), 5000);

  const order = async () => {
    await openRoute(phone, 'Boutique', { slug: 'grossiste-2' });
    await putIntoCart(phone, 'Riz parfumé');
    await press(phone, 'Valider ma commande');
    await chooseTomorrow(phone);
    await press(phone, /^Payer · /);
    await press(phone, 'Confirmer');
    // This button shows that the order is over and the buyer is back among the shops; the question
    // is looked for after that.
    await button(phone, 'Découverte').waitFor();
    expect(await isAsked(phone)).toBe(false);
  };
  await order();
  await phone.restart();
  await button(phone, 'Découverte').waitFor();
  expect(await isAsked(phone)).toBe(false);
  await photograph(phone, 'starts-in-network');
  // Ordering again after a restart shows that having bought once does not lead to the question
  // later.
  await order();

  // A shop is opened as easily as before.
  await press(phone, 'Retour');
  await type(phone, 'Nom du commerce', 'Chez Esi');
  await press(phone, 'Continuer');
  await button(phone, 'Chez Esi').waitFor();
  // From now on a start leads to the person's own shop instead of the network.
  await phone.restart();
  await button(phone, 'Chez Esi').waitFor();
});
