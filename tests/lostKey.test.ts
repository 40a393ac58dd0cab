import { listRecords } from '../local-service/records';
import { newSecureStore } from './support/secureStore';
import { withService } from './support/service';
import { buyPhone, type Phone, switchOn } from './twoPhones/phone';

const mockStore = newSecureStore();
jest.mock('expo-secure-store', () => mockStore.library);

const service = withService();
const PASSWORD = 'Secret1!';

async function signIn({ app }: Phone, pseudo: string) {
  const { token, ...reply } = await app.loginPseudo(pseudo, PASSWORD);
  return app.completeLoginPseudo(pseudo, { ...reply, token: token! });
}

test('whose phone has lost the key of its storage signs in again, and sends what they had sold before', async () => {
  const phone = await buyPhone('updated');
  phone.storage = jest.requireActual('../src/platform/storage');
  await switchOn(phone);
  const { pseudo } = await phone.app.signupPseudo('Awa Mensah', PASSWORD);
  const { user, business } = await signIn(phone, pseudo!);
  const seller = { businessId: business.id, createdByUserId: user.id };
  const article = await phone.app.createArticle({
    ...seller,
    articleType: 'PRODUCT',
    name: 'Savon',
    sellingPrice: 500,
  });
  await phone.app.createSale({
    ...seller,
    items: [{ article: (await phone.app.getArticleById(article.id))!, quantity: 1 }],
    encaissements: [{ amount: 500, method: 'CASH' }],
  });
  const countSent = () => listRecords(service.db, 'SALE', business.id).length;

  expect(countSent()).toBe(0);
  mockStore.turnKey('broken');
  await switchOn(phone);
  expect(await phone.app.loadSession()).toBeNull();
  expect((await signIn(phone, pseudo!)).business.id).toBe(business.id);

  await switchOn(phone);
  expect(await phone.app.loadSession()).toMatchObject({ pseudo, token: expect.any(String) });
  const db = await phone.app.getDatabase();
  // The pass that the sign-in has started may still run.
  while ((await phone.app.getWaitingEntries(db)).length > 0) {
    await phone.app.runSyncCycle(phone.app.httpTransport);
    await new Promise((resolve) => setTimeout(resolve, 10));
  }
  expect(countSent()).toBe(1);
});
