import { saveSession } from '@/api/sessionStorage';
import type { Database } from '@/db/connection';
import { listNotes } from '@/db/notes';
import { createArticle } from '@/services/catalogue/articles';
import { addSupplierLink } from '@/services/catalogue/supplierLinks';
import { createShop, emptyDatabase, type Shop } from '../../../tests/support/database';
import { withScriptedServer } from '../../../tests/support/scriptedServer';
import { trackEarlierGoods, trackGoodsOnDelivery } from './orderedGoods';

const server = withScriptedServer();
let db: Database;
let shop: Shop;

beforeEach(async () => {
  db = await emptyDatabase();
  shop = await createShop();
  await saveSession('token', '+22990000000');
});

test('goods paid on delivery are tracked with their order as soon as the service can name it', async () => {
  const { businessId, userId } = shop;
  const article = { businessId, createdByUserId: userId, articleType: 'PRODUCT' as const, name: 'Riz' };
  const { id: articleId } = await createArticle({ ...article, sellingPrice: 600 });
  await db.transaction((tx) =>
    addSupplierLink(tx, {
      ...{ businessId, articleId, supplierBusinessId: 'seller', supplierName: 'Chez Awa' },
      ...{ supplierSlug: 'awa', supplierArticleId: 'rice', actingUserId: userId },
    }),
  );
  const lines = [{ articleId: 'rice', quantity: 2, unitLabel: null, unitPrice: 500 }];
  server.answer = () => null;
  const goods = { businessId, userId, supplierBusinessId: 'seller', interactionId: 'talk', lines };
  await trackGoodsOnDelivery(goods, 'message');
  const tracked = () => db.all('SELECT network_order_id, expected_quantity FROM reappro_orders');
  expect(await tracked()).toEqual([]);
  server.answer = ({ path }) => ({ body: { order: { id: `order of ${path.split('/').pop()}` } } });
  await trackEarlierGoods(userId);
  await trackEarlierGoods(userId);
  expect(await tracked()).toEqual([{ network_order_id: 'order of message', expected_quantity: 2 }]);
  expect(await listNotes(db, 'once:')).toEqual([]);
});
