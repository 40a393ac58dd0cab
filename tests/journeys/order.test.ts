import { randomUUID } from 'node:crypto';
import { nowISO } from '@/db/ids';
import { findOrStartConversation } from '../../local-service/network/conversations';
import { saveRecord } from '../../local-service/records';
import { placeOrder } from '../../local-service/shop/orders';
import { unfitControls } from './support/controls';
import { addShop, type ServerShop } from './support/employees';
import { signIn } from './support/people';
import { openPhone, openRoute, openService, type Phone, photograph, syncNow } from './support/world';

const press = ({ page }: Phone, name: string | RegExp) => page.getByRole('button', { name }).click();
const CASH_IN = 'Encaisser cette commande';
const HINT = 'Appui long pour voir le statut et agir';

async function addRice({ businessId, ownerId }: ServerShop): Promise<string> {
  const { db } = await openService();
  const id = randomUUID();
  const now = nowISO();
  const row = {
    id,
    business_id: businessId,
    article_type: 'PRODUCT',
    name: 'Riz parfumé',
    selling_price: 1500,
    status: 'ACTIVE',
    created_by_user_id: ownerId,
    created_at: now,
    updated_at: now,
  };
  saveRecord(db, 'ARTICLE', { ownerId: businessId, row });
  return id;
}

test('an order goes from its message through the till to its buyer, who watches it come', async () => {
  const { db } = await openService();
  const [shop, maquis] = [await addShop('Chez Awa'), await addShop('Maquis Kofi')];
  const articleId = await addRice(shop);
  const talk = findOrStartConversation(db, { from: maquis.businessId, to: shop.businessId });
  const orderRice = () =>
    placeOrder(db, talk, {
      senderId: maquis.businessId,
      content: '2 × Riz parfumé',
      orderLines: [{ articleId, quantity: 2, unitPrice: 1500 }],
    });
  orderRice();
  const [seller, second, buyer] = await Promise.all([openPhone(), openPhone(), openPhone()]);
  const openTalk = async (phone: Phone, { businessId, ownerId, identifier }: ServerShop) => {
    await signIn(phone, identifier);
    await phone.page.getByRole('button', { name: /^Vendre/ }).waitFor();
    await openRoute(phone, 'InteractionDetail', { interactionId: talk.id, businessId, userId: ownerId });
    await phone.page.getByRole('button', { name: HINT }).waitFor();
  };
  const cashIn = async (phone: Phone) => {
    await press(phone, CASH_IN);
    await press(phone, 'Valider la vente');
    await phone.page.getByRole('textbox', { name: 'Montant reçu' }).fill('3000');
    await press(phone, 'Encaisser');
    await phone.page.getByText('Paiement complet').waitFor();
  };
  await Promise.all([openTalk(seller, shop), openTalk(second, shop), openTalk(buyer, maquis)]);
  expect(await unfitControls(seller.page)).toEqual([]);

  // By a long press, as the hint says; a finger that scrolls opens nothing.
  const card = (await seller.page.getByText('Nouvelle commande').boundingBox())!;
  const { mouse } = seller.page;
  await mouse.move(card.x + 20, card.y + 8);
  await mouse.down();
  await mouse.move(card.x + 20, card.y + 60, { steps: 4 });
  await seller.page.waitForTimeout(700);
  await mouse.up();
  expect(await seller.page.getByRole('button', { name: CASH_IN }).count()).toBe(0);
  await mouse.move(card.x + 20, card.y + 8);
  await mouse.down();
  await seller.page.getByRole('button', { name: CASH_IN }).waitFor();
  await mouse.up();
  await photograph(seller, 'order-menu');
  expect(await unfitControls(seller.page)).toEqual([]);
  await press(second, HINT);
  await second.page.getByRole('button', { name: CASH_IN }).waitFor();
  await second.page.keyboard.press('Escape');

  await press(buyer, HINT);
  await press(buyer, '📋 Voir le statut');
  const waiting = buyer.page.getByText('En attente');
  await buyer.page.getByText('Commande reçue').waitFor();
  expect(await waiting.count()).toBe(3);

  await cashIn(seller);
  await syncNow(seller);

  await syncNow(second);
  await second.page.getByText(/^Payée/).waitFor();
  await press(second, HINT);
  await second.page.getByRole('button', { name: 'Démarrer la livraison' }).waitFor();
  expect(await second.page.getByRole('button', { name: CASH_IN }).count()).toBe(0);
  await press(second, 'Démarrer la livraison');
  await second.page.getByText('Commande en route').waitFor();
  await press(second, HINT);
  await press(second, 'Terminer la livraison');
  await second.page.getByText('Commande livrée').waitFor();

  await waiting.first().waitFor({ state: 'detached' });
  await photograph(buyer, 'order-delivered');
  await photograph(second, 'order-sold');

  // Without a line, the phone itself knows what it has sold.
  orderRice();
  const latest = second.page.getByRole('button', { name: HINT }).first();
  await second.page.getByText('À payer').waitFor();
  await second.setOnline(false);
  await latest.click();
  await cashIn(second);
  await openRoute(second, 'InteractionDetail', {
    interactionId: talk.id,
    businessId: shop.businessId,
    userId: shop.ownerId,
  });
  await latest.click();
  await second.page.getByRole('button', { name: '📋 Voir le statut' }).waitFor();
  await photograph(second, 'order-sold-offline');
  expect(await second.page.getByRole('button', { name: CASH_IN }).count()).toBe(0);
});
