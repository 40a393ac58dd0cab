/*
 * Follows two traders on two phones through a sponsorship: codes are chosen, one trader's shop is
 * attached to the other's code, a sale is made, and the sponsor sees it, then ends the tie.
 * Syncing carries the sale to the service before the sponsor's phone opens its pages. Those pages
 * are read online first, then again offline after a restart, so the second round depends on what
 * the first one kept.
 */
import { unfitControls } from './support/controls';
import { signUp, typeNewArticle } from './support/people';
import { press, read, type } from './support/screen';
import { payAtTill } from './support/selling';
import {
  loseNextReply,
  openPhone,
  openRoute,
  openService,
  type Phone,
  photograph,
  syncNow,
} from './support/world';

/** A phone, and whose it is. */
type Trader = Phone & { userId: string };

/**
 * Every route gets the trader's own id; since params are spread last, a caller could replace it.
 */
const open = (trader: Trader, route: string, params?: object) =>
  openRoute(trader, route, { userId: trader.userId, ...params });

/**
 * Signing up yields the identifier but not the user id that routes need, so that is looked up in
 * the service's database by pseudo.
 */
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
  return { ...phone, userId };
}

test('a trader brings another one in, sees their shop sell, and lets it go', async () => {
  const [awa, kofi] = await Promise.all([join('Awa Mensah', 'Chez Awa'), join('Kofi Agbeko', 'Chez Kofi')]);

  // Without a code, the kingdom opens where one is chosen.
  await open(awa, 'Royaume');
  await press(awa, 'Non');
  await type(awa, 'Choisissez votre code', 'awa25');
  await press(awa, 'Créer mon code');
  await read(awa, 'Code AWA25');

  await open(kofi, 'Royaume');
  await press(kofi, 'Oui');
  // The code is typed in small letters although it is shown in capitals, so this also checks that
  // case makes no difference.
  await type(kofi, 'Code de votre parrain', 'awa25');
  await press(kofi, 'Valider mon parrain');
  await type(kofi, 'Choisissez votre code', 'kofi');
  expect(await unfitControls(kofi.page)).toEqual([]);
  // This must be armed before the press. The answer to that request gets lost, and the code must
  // appear all the same.
  await loseNextReply(kofi, '/me/referral-code');
  await press(kofi, 'Créer mon code');
  await read(kofi, 'Code KOFI');

  const { db } = await openService();
  // The owner's id lies inside the JSON body; ->> takes it out as text, which can be compared with
  // the bound id.
  const businessId = db
    .prepare(`SELECT id FROM records WHERE type = 'BUSINESS' AND body ->> 'owner_user_id' = ?`)
    .pluck()
    .get(kofi.userId) as string;
  await open(kofi, 'BusinessProfile', { businessId });
  // The person has a sponsor by now, but the business gets its code in a step of its own.
  await type(kofi, 'Code de parrainage', 'AWA25');
  await press(kofi, 'Appliquer');
  await press(kofi, 'OK');
  await open(kofi, 'MainTabs');
  await typeNewArticle(kofi);
  await press(kofi, 'Ajouter à la vente');
  // This one sale of 1500 is what the sponsor later reads as one sale of 1 500 F.
  await payAtTill(kofi, '1500');
  await read(kofi, 'Paiement complet');
  await syncNow(kofi);

  await open(awa, 'Royaume');
  await read(awa, '1 nouveau commerce a rejoint votre Royaume ce mois-ci.');
  expect(await unfitControls(awa.page)).toEqual([]);
  await press(awa, /^Mon arbre de parrainage/);
  await press(awa, 'Kofi Agbeko');
  await read(awa, 'Utilisateur · actif récemment');
  await photograph(awa, 'kingdom-node');
  await press(awa, 'Message');
  await type(awa, 'Votre message…', 'Bienvenue !');
  await press(awa, 'Envoyer');
  await read(awa, 'Bienvenue !');

  // Each page was seen once, and is there again without a line.
  const pages: [string, RegExp][] = [
    ['Royaume', /^Votre Royaume SORIMO$/],
    ['MesCommissions', /^Reçu dans Mon porte-monnaie$/],
    ['AchatsReseau', /^Aucun achat pour l'instant\.$/],
    ['MonPedigree', /^Kofi Agbeko$/],
    ['RoyaumeMesCommerces', /^Ventes\s: 1\s500\sF$/],
  ];
  for (const [route, text] of pages) {
    await open(awa, route);
    await read(awa, text);
  }
  await awa.setOnline(false);
  // The restart clears what was held in memory, so without a line the pages must come from the
  // phone's storage.
  await awa.restart();
  for (const [route, text] of pages) {
    await open(awa, route);
    await read(awa, text);
  }
  // The connection comes back before the tie is ended, as that is a change and no longer just
  // reading.
  await awa.setOnline(true);

  await press(awa, /^Chez Kofi/);
  await press(awa, 'Gérer le parrainage');
  await photograph(awa, 'kingdom-sponsorship');
  await press(awa, 'Mettre fin au parrainage');
  await read(awa, "Aucun commerce dans votre Royaume pour l'instant.");
});
