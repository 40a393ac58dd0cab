import { readdirSync } from 'node:fs';
import { join } from 'node:path';
import { getDatabase } from '@/db/connection';
import { generateId } from '@/db/ids';
import type { CustomerRow } from '@/db/rows';
import {
  createBusiness,
  updateBusinessProfile,
  upsertBusinessUserMembership,
} from '@/services/accounts/businesses';
import { createUser, updateUserCity } from '@/services/accounts/users';
import { createArticleCategory } from '@/services/catalogue/articleCategories';
import { createArticle, setArticleColumns } from '@/services/catalogue/articles';
import { createCustomer } from '@/services/sales/customers';
import { CUSTOMERS, GOODS, type Good } from '../../local-service/demo/goods';
import { DEMO_OWNER, DEMO_SELLER } from '../../local-service/demo/people';
import type { Shop } from './database';

/** The owner is its user. */
export interface TradingShop extends Shop {
  sellerId: string;
  /** In the order of the goods. */
  articles: Awaited<ReturnType<typeof createArticle>>[];
  customers: CustomerRow[];
}

/** What each file of `shop/` exports as default: what one area adds to the shop, through its services. */
export type AddToShop = (shop: TradingShop) => Promise<void>;

const AREAS = join(__dirname, 'shop');

/**
 * A shop that has begun to trade, all of it made through the services, on a started database: people and rights,
 * articles and customers, then what the areas add, in the order of their names.
 */
export async function openTradingShop({
  goods = GOODS.slice(0, 4),
  customers = CUSTOMERS.slice(0, 3),
}: {
  goods?: readonly Good[];
  customers?: typeof CUSTOMERS;
} = {}): Promise<TradingShop> {
  const userId = await signUp(DEMO_OWNER);
  const sellerId = await signUp(DEMO_SELLER);
  const businessId = await openBusiness(userId);
  await upsertBusinessUserMembership(generateId(), businessId, sellerId, 'SELLER', 'ACTIVE');
  const shop: TradingShop = { userId, businessId, sellerId, articles: [], customers: [] };
  await fillShelves(shop, goods);
  for (const { name, phone } of customers) {
    const customer = { businessId, fullName: name, phoneNumber: phone, createdByUserId: userId };
    shop.customers.push(await createCustomer(customer));
  }
  for (const name of readdirSync(AREAS).sort()) {
    const add: AddToShop = require(join(AREAS, name)).default;
    await add(shop);
  }
  return shop;
}

async function signUp(person: typeof DEMO_OWNER): Promise<string> {
  const { id } = await createUser(person);
  await updateUserCity(id, 'Lomé');
  return id;
}

async function openBusiness(userId: string): Promise<string> {
  const { business } = await createBusiness({ ownerUserId: userId, businessName: 'Boutique Awa' });
  await updateBusinessProfile(business.id, userId, {
    businessName: 'Boutique Awa',
    phoneNumber: DEMO_OWNER.phoneNumber,
    address: 'Rue du Marché, Adidogomé',
    city: 'Lomé',
    customReceiptMessage: 'Merci et à bientôt !',
    openingTime: '07:00',
    closingTime: '20:30',
    openDays: 'MON,TUE,WED,THU,FRI,SAT',
    boutiqueDescription: 'Alimentation générale, boissons et produits de la maison.',
    activitySpecialty: 'Boutique de quartier',
  });
  return business.id;
}

async function fillShelves(
  { businessId, userId, articles }: TradingShop,
  goods: readonly Good[],
): Promise<void> {
  const db = await getDatabase();
  const categories = new Map<string, string>();
  for (const name of new Set(goods.map((good) => good.category))) {
    categories.set(name, (await createArticleCategory(businessId, name)).id);
  }
  for (const good of goods) {
    const article = await createArticle({
      businessId,
      createdByUserId: userId,
      articleType: good.order ? 'PRODUCT' : 'SERVICE',
      name: good.name,
      sellingPrice: good.price,
      unitOfMeasure: good.unit ?? 'Unité',
      initialStock: good.order,
    });
    const columns = {
      category_id: categories.get(good.category)!,
      low_stock_threshold: good.order ? Math.ceil(good.order / 6) : null,
    };
    await db.transaction((tx) => setArticleColumns(tx, businessId, article.id, columns));
    articles.push(article);
  }
}
