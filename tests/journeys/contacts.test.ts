/*
 * Brings people together over the network: a published capacity meets a need and leads to a
 * conversation, and a person from the phone's contacts is written to. `beforeAll` opens one phone
 * per shop and records the need of the first, and the tests share both phones. The first test
 * takes one of them offline and must put it back online, because the second goes on with that
 * phone. Duplicates are looked for in the service's tables, not on the screens.
 */
import { createAccount, findAccount, hashPassword } from '../../local-service/accounts/accounts';
import { addNeed } from '../../local-service/network/opportunities';
import { addShop, openSignedIn, type ServerShop } from './support/employees';
import { PASSWORD } from './support/people';
import { press, read } from './support/screen';
import { loseNextReply, openRoute, openService, type Phone, photograph } from './support/world';

let shops: [ServerShop, ServerShop];
let awa: Phone;
let komi: Phone;

beforeAll(async () => {
  shops = [await addShop('Chez Awa'), await addShop('Komi Sanitaires')];
  const { db } = await openService();
  // The order counts: `awa` belongs to the first shop and `komi` to the second, and `paramsOf`
  // relies on it.
  [awa, komi] = await Promise.all([openSignedIn(shops[0]), openSignedIn(shops[1])]);
  addNeed(db, { identityId: shops[0].ownerId, description: 'Je cherche un plombier à Bè, dès demain.' });
});

/**
 * Tells the phones apart by object identity; whatever isn't `awa` gets the ids of the second shop.
 */
const paramsOf = (phone: Phone) => {
  const { businessId, ownerId: userId } = shops[phone === awa ? 0 : 1];
  return { businessId, userId };
};

/**
 * Passes through the main tabs first, so each call starts from the same place wherever the phone
 * stood before.
 */
async function openOpportunity(phone: Phone): Promise<void> {
  await openRoute(phone, 'MainTabs');
  await openRoute(phone, 'MesOpportunites', paramsOf(phone));
  await press(phone, /^Plomberie, /);
  await read(phone, 'Je cherche un plombier à Bè, dès demain.');
}

test('a capacity that is published meets a need: the two talk in one conversation, and see it all offline', async () => {
  const { db } = await openService();
  await openRoute(komi, 'MesCapacites', paramsOf(komi));
  await read(komi, "Vous n'avez déclaré aucune capacité pour l'instant.");
  await press(komi, 'Déclarer cette capacité');
  await komi.page.getByRole('textbox', { name: /^Ex\. Plomberie/ }).fill('Plomberie');
  // The button that opens the form has the same name as the one that sends it, so the last is
  // taken. The double click must still create one capacity, which is counted below.
  await komi.page.getByRole('button', { name: 'Déclarer cette capacité' }).last().dblclick();
  await press(komi, 'Publier cette capacité');
  await read(komi, 'Publiée — visible sur le Réseau');
  await komi.page.getByRole('switch', { name: 'Disponibilité' }).click();
  await read(komi, 'Disponible', { exact: true });
  await photograph(komi, 'capacity');
  expect(db.prepare('SELECT count(*) FROM capacities').pluck().get()).toBe(1);

  await openOpportunity(awa);
  await photograph(awa, 'opportunity');
  await openRoute(komi, 'MesOpportunites', paramsOf(komi));
  await komi.page.getByRole('button', { name: /^Plomberie, Détectée/ }).waitFor();
  await openOpportunity(komi);
  // Both sides start the exchange at the same moment, yet they have to end up in a single
  // conversation.
  await Promise.all([awa, komi].map((phone) => press(phone, 'Initier un échange')));
  for (const phone of [awa, komi]) await phone.page.getByPlaceholder('Écrire un message...').waitFor();
  expect(db.prepare('SELECT count(*) FROM conversations').pluck().get()).toBe(1);
  await press(awa, 'Créer un Processus');
  // The conversation below has a button of the same name as the process.
  await awa.page.getByRole('button', { name: 'Transformer en devis' }).waitFor();
  await press(awa, 'Faire progresser');
  await read(awa, 'En cours');

  await openOpportunity(awa);
  await press(awa, 'Voir le profil');
  await read(awa, 'Capacités publiées');
  await read(awa, 'Plomberie');
  await photograph(awa, 'publicProfile');

  // Restarting while offline drops what was merely held in memory. The opportunity, its exchange
  // and the profile seen before must all come from what the phone has stored.
  await awa.setOnline(false);
  await awa.restart();
  await openOpportunity(awa);
  await awa.page.getByRole('button', { name: "Continuer l'échange" }).waitFor();
  await press(awa, 'Voir le profil');
  await read(awa, 'Capacités publiées');
  await awa.setOnline(true);
});

test('a contact is written to, the reply is lost, the press repeated: one message', async () => {
  const { db } = await openService();
  createAccount(db, {
    firstName: 'Sena',
    pseudo: 'sena.koffi',
    phoneNumber: '+22890445566',
    password: hashPassword(PASSWORD),
  });
  // Stands in for the browser's contact picker. It lives in the current page, so a restart between
  // here and the press would lose it. The first number is that of the new account, written with
  // spaces.
  await awa.page.evaluate(() => {
    const people = [
      { name: ['Tata Sena'], tel: ['+228 90 44 55 66'] },
      { name: ['Essi'], tel: ['90 00 00 01'] },
    ];
    Object.assign(navigator, { contacts: { select: async () => people } });
  });
  await openRoute(awa, 'ContactsSorimo', { userId: shops[0].ownerId });
  await press(awa, 'Écrire, Sena');
  await awa.page.getByPlaceholder('Votre message...').fill('Bonjour Sena, c’est Awa.');
  await photograph(awa, 'contacts');
  // The message arrives although its reply is lost, so the second press sends a text that the
  // service already has.
  await loseNextReply(awa, '/contact-request');
  await press(awa, 'Envoyer');
  await read(awa, /^Connexion impossible/);
  await press(awa, 'OK');
  await press(awa, 'Envoyer');
  await read(awa, "En attente d'acceptation...");
  const senaId = findAccount(db, 'pseudo', 'sena.koffi')!.user_id;
  // Sena can be on either side of a conversation, so both columns are searched. A list with
  // exactly one text proves that the repeat added nothing.
  const said = db
    .prepare(
      `SELECT content FROM messages m JOIN conversations c ON c.id = m.conversation_id
       WHERE ? IN (c.first_id, c.second_id)`,
    )
    .pluck()
    .all(senaId);
  expect(said).toEqual(['Bonjour Sena, c’est Awa.']);
});
