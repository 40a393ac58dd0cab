/*
 * Damages the app's SQLite files in the browser's private storage while the app is away, then lets
 * it recover its shop. The first damage must not cost the sale made offline; after the second the
 * app warns of loss and must still be able to sell. The service's count of sales is the measure,
 * so each count follows a sync.
 */
import { signUp, typeNewArticle } from './support/people';
import { press, read } from './support/screen';
import { payAtTill } from './support/selling';
import { openPhone, openService, type Phone, photograph, syncNow } from './support/world';

async function sell(phone: Phone): Promise<void> {
  await press(phone, /^Riz parfumé/);
  await payAtTill(phone, '1500');
  await read(phone, 'Paiement complet');
  await press(phone, 'Nouvelle vente');
}

/** Changes the file of the records while the app is closed. */
async function breakFile({ page }: Phone, damage: 'lost its end' | 'no database'): Promise<void> {
  // A page of the same origin that is not the app.
  await page.route('**/closed', (route) => route.fulfill({ contentType: 'text/html', body: '' }));
  // Leaving the app matters: a file it still held through a sync access handle couldn't be opened
  // for writing.
  await page.goto(new URL('/closed', page.url()).href);
  await page.evaluate(async (how) => {
    const folder = await (await navigator.storage.getDirectory()).getDirectoryHandle('expo-sqlite');
    // Each file begins with the name that it has for SQLite.
    const HEADER = 4096;
    // biome-ignore lint/suspicious/noExplicitAny: the types of the browser don't know the list of a folder yet.
    for await (const file of (folder as any).values()) {
      const content: Blob = await file.getFile();
      const name = (await content.slice(0, 100).text()).split('\0')[0]!;
      // Matches "/sorimo.db" or "/sorimo-abc.db", but not a journal such as "/sorimo.db-journal".
      if (!/^\/sorimo(-\w+)?\.db$/.test(name)) continue;
      // Without keepExistingData the new content would start out empty. Nothing reaches the file
      // until close.
      const writing = await file.createWritable({ keepExistingData: true });
      if (how === 'lost its end') await writing.truncate(content.size - 4096);
      else await writing.write({ type: 'write', position: HEADER, data: 'x'.repeat(4096) });
      await writing.close();
    }
  }, damage);
}

test('a shop whose file is damaged is brought back, with the sale that was not yet sent', async () => {
  const service = await openService();
  const phone = await openPhone();
  const { page } = phone;
  await signUp(phone);
  await typeNewArticle(phone);
  await press(phone, 'Ajouter à la vente');
  await payAtTill(phone, '1500');
  await read(phone, 'Paiement complet');
  await press(phone, 'Nouvelle vente');
  await syncNow(phone);
  await phone.setOnline(false);
  await sell(phone);

  await breakFile(phone, 'lost its end');
  await phone.restart();
  await read(phone, /^Les données de ce téléphone sont abîmées/);
  await photograph(phone, 'damaged');
  await phone.setOnline(true);
  await press(phone, 'Récupérer mon commerce');
  await page.getByRole('button', { name: /^Vendre/ }).waitFor();
  await photograph(phone, 'damaged-recovered');
  await syncNow(phone);
  const sales = service.db.prepare(`SELECT COUNT(*) FROM records WHERE type = 'SALE'`).pluck();
  // One sale was synced before the damage; the other was made offline and existed only on the
  // phone.
  expect(sales.get()).toBe(2);

  await breakFile(phone, 'no database');
  await phone.restart();
  await press(phone, 'Récupérer mon commerce');
  await read(phone, /^Ce qui n'était pas encore envoyé/);
  await photograph(phone, 'damaged-loss');
  await press(phone, "J'ai compris");
  await page.getByRole('button', { name: /^Vendre/ }).click();
  await sell(phone);
  await syncNow(phone);
  // The two sales from before, which the service already had, and the one made after the second
  // recovery.
  expect(sales.get()).toBe(3);
});
