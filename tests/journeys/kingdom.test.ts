import { unfitControls } from './support/controls';
import { signUp } from './support/people';
import {
  loseNextReply,
  openPhone,
  openRoute,
  openService,
  type Phone,
  photograph,
  syncNow,
} from './support/world';

interface Trader {
  phone: Phone;
  userId: string;
  press: (name: string | RegExp) => Promise<void>;
  type: (name: string, text: string) => Promise<void>;
  read: (text: string | RegExp) => Promise<void>;
  open: (route: string, params?: object) => Promise<void>;
}

async function join(name: string, shop: string): Promise<Trader> {
  const phone = await openPhone();
  const { page } = phone;
  const identifier = await signUp(phone, name, shop);
  await page.getByRole('button', { name: 'Vendre' }).waitFor();
  await syncNow(phone);
  const { db } = await openService();
  const userId = db
    .prepare('SELECT user_id FROM accounts WHERE pseudo = ?')
    .pluck()
    .get(identifier) as string;
  return {
    phone,
    userId,
    press: (button) => page.getByRole('button', { name: button }).last().click(),
    type: (field, text) => page.getByRole('textbox', { name: field }).last().fill(text),
    read: (text) => page.getByText(text).last().waitFor(),
    open: (route, params) => openRoute(phone, route, { userId, ...params }),
  };
}

test('a trader brings another one in, sees their shop sell, and lets it go', async () => {
  const [awa, kofi] = await Promise.all([join('Awa Mensah', 'Chez Awa'), join('Kofi Agbeko', 'Chez Kofi')]);

  // Without a code, the kingdom opens where one is chosen.
  await awa.open('Royaume');
  await awa.press('Non');
  await awa.type('Choisissez votre code', 'awa25');
  await awa.press('Créer mon code');
  await awa.read('Code AWA25');

  await kofi.open('Royaume');
  await kofi.press('Oui');
  await kofi.type('Code de votre parrain', 'awa25');
  await kofi.press('Valider mon parrain');
  await kofi.type('Choisissez votre code', 'kofi');
  expect(await unfitControls(kofi.phone.page)).toEqual([]);
  await loseNextReply(kofi.phone, '/me/referral-code');
  await kofi.press('Créer mon code');
  await kofi.read('Code KOFI');

  const { db } = await openService();
  const businessId = db
    .prepare(`SELECT id FROM records WHERE type = 'BUSINESS' AND body ->> 'owner_user_id' = ?`)
    .pluck()
    .get(kofi.userId) as string;
  await kofi.open('BusinessProfile', { businessId });
  await kofi.type('Code de parrainage', 'AWA25');
  await kofi.press('Appliquer');
  await kofi.press('OK');
  await kofi.open('Vente', { businessId });
  await kofi.press('+ Nouvel article');
  await kofi.type('Nom', 'Riz parfumé');
  await kofi.type('Prix de vente', '1500');
  await kofi.press('Ajouter à la vente');
  await kofi.press('Valider la vente');
  await kofi.type('Montant reçu', '1500');
  await kofi.press('Encaisser');
  await kofi.read('Paiement complet');
  await syncNow(kofi.phone);

  await awa.open('Royaume');
  await awa.read('1 nouveau commerce a rejoint votre Royaume ce mois-ci.');
  expect(await unfitControls(awa.phone.page)).toEqual([]);
  await awa.press(/^Mon arbre de parrainage/);
  await awa.press('Kofi Agbeko');
  await awa.read('Utilisateur · actif récemment');
  await photograph(awa.phone, 'kingdom-node');
  await awa.press('Message');
  await awa.type('Votre message…', 'Bienvenue !');
  await awa.press('Envoyer');
  await awa.read('Bienvenue !');

  // Each page was seen once, and is there again without a line.
  const pages: [string, RegExp][] = [
    ['Royaume', /^Votre Royaume SORIMO$/],
    ['MesCommissions', /^Reçu dans Mon porte-monnaie$/],
    ['AchatsReseau', /^Aucun achat pour l'instant\.$/],
    ['MonPedigree', /^Kofi Agbeko$/],
    ['RoyaumeMesCommerces', /^Ventes\s: 1\s500\sF$/],
  ];
  for (const [route, text] of pages) {
    await awa.open(route);
    await awa.read(text);
  }
  await awa.phone.setOnline(false);
  await awa.phone.restart();
  for (const [route, text] of pages) {
    await awa.open(route);
    await awa.read(text);
  }
  await awa.phone.setOnline(true);

  await awa.press(/^Chez Kofi/);
  await awa.press('Gérer le parrainage');
  await photograph(awa.phone, 'kingdom-sponsorship');
  await awa.press('Mettre fin au parrainage');
  await awa.read("Aucun commerce dans votre Royaume pour l'instant.");
});
