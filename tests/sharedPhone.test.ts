import { findRecord } from '../local-service/records';
import { withService } from './support/service';
import { CODE, closeTheDay, openShop, sendEverything, whoWorks } from './twoPhones/days';
import { type Phone, switchOn } from './twoPhones/phone';

const service = withService({ code: CODE });

test('a phone that several people have used sends changes, though its line is too bad for the whole shop', async () => {
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  const shop = await openShop(service, 5);
  const [phone] = shop.phones as [Phone];
  await closeTheDay(shop);
  const { userId, businessId } = (await whoWorks(phone))!;
  const made = { businessId, createdByUserId: userId, articleType: 'PRODUCT' as const, sellingPrice: 100 };
  const { id } = await phone.app.createArticle({ ...made, name: 'Savon' });
  for (let place = 0; place < 30; place++) await phone.app.createArticle({ ...made, name: `Riz ${place}` });
  await sendEverything(phone);
  await phone.app.pullForUser(businessId, userId);
  service.db.exec(`UPDATE records SET received_at = datetime(received_at, '-1 day')`);
  // The version before kept one time for everybody, in the secure storage.
  const file = phone.files.get('sorimo.db')!;
  const times = `schema_meta WHERE key LIKE 'last_pull:%'`;
  const time = file.prepare<[], string>(`SELECT max(value) FROM ${times}`).pluck().get()!;
  file.exec(`DELETE FROM ${times}`);
  phone.items.set(`sorimo_last_pull_${businessId}`, time);
  await switchOn(phone);

  const cutLong = (text: string) =>
    (JSON.parse(text).entities?.ARTICLE?.length ?? 0) > 20 ? text.slice(0, text.length / 2) : text;
  service.fail({ path: '/sync/pull', rewrite: cutLong });
  await phone.app.updateArticle(id, { sellingPrice: 777 }, userId);
  for (let minute = 0; minute < 3; minute++) {
    await phone.app.runSyncCycle(phone.app.httpTransport);
    await phone.app.pullForUser(businessId, userId);
  }
  expect(findRecord(service.db, 'ARTICLE', id)!.row.selling_price).toBe(777);
});
