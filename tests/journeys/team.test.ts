import { createAccount, hashPassword } from '../../local-service/accounts/accounts';
import { listRecords } from '../../local-service/records';
import { addShop, type ServerShop } from './support/employees';
import { PASSWORD, signIn, typeNewArticle, typeSentCode } from './support/people';
import { press, read, type } from './support/screen';
import { payAtTill } from './support/selling';
import {
  loseNextReply,
  openPhone,
  openRoute,
  openService,
  type Phone,
  photograph,
  pullNow,
  syncNow,
  waitUntil,
} from './support/world';

let shop: ServerShop;
let owner: Phone;
let kofi: Phone;
let kofiId: string;

beforeAll(async () => {
  const { db } = await openService();
  shop = await addShop('Chez Awa');
  const account = createAccount(db, {
    firstName: 'Kofi',
    pseudo: 'kofi.agbeko',
    phoneNumber: '+22990123321',
    password: hashPassword(PASSWORD),
  });
  kofiId = account.user_id;
  [owner, kofi] = await Promise.all([openPhone(), openPhone()]);
  await signIn(owner, shop.identifier);
  await press(owner, 'Chez Awa');
  await signIn(kofi, 'kofi.agbeko');
  await type(kofi, 'Nom du commerce', 'Chez Kofi');
  await press(kofi, 'Continuer');
  await kofi.page.getByRole('button', { name: 'Chez Kofi' }).waitFor();
});

const pressLink = ({ page }: Phone, name: string) => page.getByRole('link', { name }).click();

/** Anew each time: the list is read when it comes into view. */
async function openTeam(): Promise<void> {
  await openRoute(owner, 'MainTabs');
  await openRoute(owner, 'InviteEmployee', { businessId: shop.businessId, userId: shop.ownerId });
}

async function changeRole(...rights: RegExp[]): Promise<void> {
  await press(owner, 'Modifier le rôle');
  for (const name of rights) await owner.page.getByRole('checkbox', { name }).click();
  await press(owner, 'Enregistrer');
}

/** Kofi's answer to the invitation that waits for him. */
async function accept(): Promise<void> {
  await openRoute(kofi, 'PendingInvitations');
  await read(kofi, 'Rôle proposé : Vendeur');
  await press(kofi, 'Accepter');
}

async function openShopOfOwner(): Promise<void> {
  await openRoute(kofi, 'BusinessProfile', {
    businessId: 'another',
    userId: kofiId,
    initialMode: 'SWITCHER',
  });
  await press(kofi, /^Chez Awa/);
  await kofi.page.getByRole('button', { name: /^Vendre/ }).waitFor();
}

async function payRice(): Promise<void> {
  await payAtTill(kofi, '1500');
  await read(kofi, 'Paiement complet');
}

test('somebody is invited, accepts on a line that dies, sells, gets other rights, is removed and comes back', async () => {
  const service = await openService();
  await openTeam();
  await read(owner, "Aucun employé pour l'instant.");
  await press(owner, 'Inviter un employé');
  await press(owner, '+ Nouveau poste');
  await type(owner, 'Nom du poste', 'Vendeur');
  await type(owner, 'Numéro de téléphone', '90123321');
  // The position is made, and only the invitation fails: the next press makes no second one.
  service.fail({ path: `/businesses/${shop.businessId}/invite-employee`, status: 500, times: 1 });
  await press(owner, /^Créer ce poste/);
  await read(owner, 'Erreur serveur (500).');
  await press(owner, "Envoyer l'invitation");
  await read(owner, 'Invitation envoyée');
  await press(owner, 'OK');
  expect(service.db.prepare('SELECT COUNT(*) FROM job_positions').pluck().get()).toBe(1);

  await loseNextReply(kofi, '/accept');
  await accept();
  await read(kofi, /^Connexion impossible/);
  await photograph(kofi, 'invitation');
  await press(kofi, 'Accepter');
  await read(kofi, 'Ce commerce apparaît maintenant dans votre liste de commerces.');
  await press(kofi, 'OK');
  await openShopOfOwner();
  await typeNewArticle(kofi, 'Riz');
  await press(kofi, 'Ajouter à la vente');
  await payRice();
  await syncNow(kofi);

  await openTeam();
  await press(owner, /^Kofi, Vendeur, Vue limitée/);
  await read(owner, 'Ventes réalisées');
  await photograph(owner, 'employee');
  await changeRole(/^Gérer le stock/, /^Voir les soldes/);
  await read(owner, '« Vendeur » · version 2');

  // A right that is given or taken away shows with the next pull, and leaves the sale that is being made alone.
  const figures = kofi.page.getByRole('button', { name: 'Chiffres', includeHidden: true });
  await press(kofi, 'Nouvelle vente');
  await pullNow(kofi);
  await figures.waitFor();
  await press(kofi, /^Vendre/);
  await press(kofi, /^Riz, /);
  await changeRole(/^Voir les soldes/);
  await read(owner, '« Vendeur » · version 3');
  await pullNow(kofi);
  await figures.waitFor({ state: 'detached' });
  await kofi.setOnline(false);
  await payRice();
  await press(kofi, 'Nouvelle vente');
  await press(kofi, /^Vendre/);
  await press(kofi, /^Riz, /);

  await pressLink(owner, 'Retirer cet employé du commerce');
  service.fail({ path: `/businesses/${shop.businessId}/employees/*`, status: 500, times: 1 });
  await press(owner, 'Retirer');
  await read(owner, 'Erreur serveur (500).');
  await press(owner, 'OK');
  await pressLink(owner, 'Retirer cet employé du commerce');
  await press(owner, 'Retirer');
  await read(owner, "Aucun employé pour l'instant.");
  // He reads it in the middle of a sale. What he has sold before that reaches the books.
  const countSales = () => listRecords(service.db, 'SALE', shop.businessId).length;
  await kofi.setOnline(true);
  await syncNow(kofi);
  const removal = /^Vous n'avez plus accès à Chez Awa\..* reste sur ce téléphone\.$/;
  await read(kofi, removal);
  await photograph(kofi, 'removed');
  // The phone needs its memory for something else before he has read it.
  await kofi.restart();
  await read(kofi, removal);
  await press(kofi, 'OK');
  await kofi.page.getByRole('button', { name: 'Chez Kofi' }).waitFor();
  await waitUntil(() => countSales() === 2);

  await press(owner, 'Inviter un employé');
  await type(owner, 'Numéro de téléphone', '90123321');
  await press(owner, "Envoyer l'invitation");
  await press(owner, 'OK');
  await accept();
  await press(kofi, 'OK');
  await openShopOfOwner();
  await openTeam();
  await owner.page.getByRole('button', { name: /^Kofi, Vendeur/ }).waitFor();
  await syncNow(kofi);
  expect(countSales()).toBe(2);
});

test('who was invited comes into the employer’s shop without naming one of their own', async () => {
  const { db } = await openService();
  createAccount(db, { firstName: 'Ama', pseudo: 'ama.koffi', password: hashPassword(PASSWORD) });
  await openTeam();
  await press(owner, 'Inviter un employé');
  await type(owner, 'Numéro de téléphone', '90123322');
  await press(owner, "Envoyer l'invitation");
  await press(owner, 'OK');

  const ama = await openPhone({ viewport: { width: 360, height: 640 } });
  await signIn(ama, 'ama.koffi');
  await read(ama, 'Quel est le nom de votre commerce ?');
  await photograph(ama, 'name-gate');
  await pressLink(ama, "Je travaille chez quelqu'un");
  await pressLink(ama, 'Ajoutez votre numéro pour recevoir vos invitations');
  await type(ama, 'Mot de passe actuel', PASSWORD);
  await press(ama, 'Confirmer');
  await type(ama, 'Numéro de téléphone', '90123322');
  await photograph(ama, 'own-number');
  await press(ama, 'Enregistrer');
  await typeSentCode(ama, '90123322');
  await press(ama, 'Enregistrer');
  await press(ama, 'Accepter');
  await ama.page.getByRole('button', { name: 'Chez Awa' }).waitFor();
  await photograph(ama, 'employers-shop');
  await press(ama, 'Chez Awa');
  await ama.page.getByRole('button', { name: /^Chez Awa, Vendeur/ }).waitFor();
  await photograph(ama, 'own-shops');
});
