/*
 * Writes one quote in the demo shop from two sources, an article of the shop's own catalogue and a
 * supplier's resource, then sends it in a conversation. The screens are driven first; after a
 * sync, the service's records must show the quote, its lines and the message.
 */
import { addDemoShop } from '../../local-service/demo/shop';
import { listRecords } from '../../local-service/records';
import { unfitControls } from './support/controls';
import { openDemoOwner } from './support/employees';
import { read } from './support/screen';
import { openRoute, openService, photograph, syncNow } from './support/world';

test('a quote is written from the catalogue and from a supplier found on the network, and sent', async () => {
  const { db } = await openService();
  await addDemoShop(db);
  const phone = await openDemoOwner();
  const { page } = phone;
  // Takes the first match, since several buttons may begin with the same words.
  const press = (name: string | RegExp) => page.getByRole('button', { name }).first().click();
  await openRoute(phone, 'Quotes');
  await press('Nouveau devis');
  await page.getByPlaceholder(/^Cherchez un article/).fill('riz');
  await press(/^Riz parfumé/);

  await press('Cherchez une ressource du réseau...');
  await page.getByPlaceholder(/^Nom du fournisseur/).fill('sucre');
  await press(/^Sucre en poudre/);
  await press('Ajouter au panier');
  // Anchored at both ends, because a plain string would also match longer names that contain it.
  await press(/^Valider$/);
  await press('Utiliser (5.0%)');
  await read(phone, 'Commission 5.0% appliquée');
  await photograph(phone, 'quote-resource');
  await press('Ajouter ces ressources au devis');
  await read(phone, 'Ressource réseau');
  expect(await unfitControls(page)).toEqual([]);
  // A double click must still make a single quote, which the count below confirms.
  await page.getByRole('button', { name: 'Créer le devis' }).dblclick();

  await read(phone, 'Partager (PDF)');
  await photograph(phone, 'quote');
  await syncNow(phone);
  const { id: businessId } = db
    .prepare(`SELECT owner_id AS id FROM records WHERE type = 'QUOTE' ORDER BY rowid`)
    .get() as {
    id: string;
  };
  const quotes = listRecords(db, 'QUOTE', businessId);
  // Three quotes come with the demo shop, so the new one is the fourth, at index 3.
  expect(quotes).toHaveLength(4);
  const lines = listRecords(db, 'QUOTE_ITEM', businessId).filter((line) => line.quote_id === quotes[3]!.id);
  expect(lines.map((line) => line.article_type)).toEqual(['PRODUCT', 'RESOURCE']);
  await press('Envoyer');
  await press(/^Chez Maman Riz/);
  // The chooser closes before the newest message is read from the database.
  await page.getByText('Choisissez une conversation SORIMO').waitFor({ state: 'hidden' });
  const message = db.prepare('SELECT content, attachment_name FROM messages ORDER BY number DESC').get();
  const number = quotes[3]!.quote_number;
  expect(message).toEqual({ content: `Devis ${number}`, attachment_name: `${number}.pdf` });
});
