import type { ArticleRow, SaleRow } from '@/db/rows';
import { setMember } from '../../local-service/development';
import type { Service } from '../../local-service/service';
import { buyPhone, isDead, type Phone, switchOn } from './phone';
import { type Random, seeded } from './random';
import { type Actor, addCustomer, cancelSale, sell } from './trade';

export interface Person {
  pseudo: string;
  userId: string;
  name: string;
}

export interface Shop {
  service: Service;
  random: Random;
  phones: Phone[];
  owner: Person;
  people: Person[];
  businessId: string;
  /** What happened, for whoever has to understand a failure. */
  diary: string[];
  /** A sale is cancelled once. */
  cancelled: Set<string>;
}

const PASSWORD = 'Secret1!';

/** A shop with an owner, a seller who may see everything and one who sees only their own work. */
export async function openShop(service: Service, seed: number): Promise<Shop> {
  const random = seeded(seed);
  const phones = [await buyPhone('first'), await buyPhone('second')];
  const [first] = phones as [Phone, Phone];
  const people: Person[] = [];
  for (const name of ['Awa', 'Kofi', 'Ama']) {
    const { userId, pseudo } = await first.app.signupPseudo(`${name} ${seed}`, PASSWORD);
    people.push({ name, userId: userId!, pseudo: pseudo! });
  }
  const [owner, kofi, ama] = people as [Person, Person, Person];
  await signIn(first, owner);
  const { business } = await first.app.createBusiness({
    ownerUserId: owner.userId,
    businessName: 'Chez Awa',
  });
  const businessId = business.id;
  await first.app.saveActiveBusinessId(businessId);
  await first.app.runSyncCycle(first.app.httpTransport);
  setMember(service.db, {
    businessId,
    person: kofi.userId,
    permissions: ['CLIENTS_VOIR_TOUS', 'TRANSACTIONS_VOIR_TOUTES'],
  });
  setMember(service.db, { businessId, person: ama.userId, permissions: [] });
  return { service, random, phones, owner, people, businessId, diary: [], cancelled: new Set() };
}

export async function signIn({ app }: Phone, person: Person): Promise<boolean> {
  const { token, userId } = await app.loginPseudo(person.pseudo, PASSWORD);
  if (!token || !userId) return false;
  await app.saveSession(token, '', person.pseudo);
  if (!(await app.getUserById(userId))) {
    await app.createUser({ id: userId, firstName: person.name, pseudo: person.pseudo });
  }
  const db = await app.getDatabase();
  await db.run('UPDATE users SET pseudo = ? WHERE id = ?', [person.pseudo, userId]);
  await app.forgetPermissionsOfOthers(userId);
  await app.retryBlockedOperations();
  for (const business of await app.fetchMyBusinesses()) {
    await app.pullForUser(business.id, userId);
    const { membership_id: id, membership_role: role, membership_status: status } = business;
    if (id && role && status) {
      await app.upsertBusinessUserMembership(id, business.id, userId, role as 'OWNER', status as 'ACTIVE');
    }
    await app.saveActiveBusinessId(business.id);
  }
  return true;
}

/** Who works on the phone, as the app finds out at its start. */
async function whoWorks({ app }: Phone): Promise<Actor | null> {
  const session = await app.loadSession();
  const user = session && (await app.getSignedInUser(session));
  const [business] = user ? await app.getBusinessesForUser(user.id) : [];
  return user && business ? { app, userId: user.id, businessId: business.id } : null;
}

type Deed = (actor: Actor, shop: Shop, phone: Phone) => Promise<unknown>;

const read = async <Row>({ app, businessId }: Actor, table: string, where = 'true'): Promise<Row[]> =>
  (await app.getDatabase()).all<Row>(`SELECT * FROM ${table} WHERE business_id = ? AND ${where}`, [
    businessId,
  ]);

const DEEDS: Record<string, [weight: number, Deed]> = {
  sell: [
    8,
    async (actor, { random }) => {
      const articles = await read<ArticleRow>(actor, 'articles');
      const cart = articles.filter(() => random.chance(0.4)).slice(0, 4);
      if (cart.length > 0) await sell(actor, cart, 100 * (1 + random.upTo(50)));
    },
  ],
  cancel: [
    2,
    async (actor, { random, cancelled }) => {
      const sales = await read<SaleRow>(actor, 'sales', `sale_status = 'ACTIVE'`);
      const sale = random.pick(sales.filter(({ id }) => !cancelled.has(id)));
      if (!sale) return;
      cancelled.add(sale.id);
      if (!(await cancelSale(actor, sale))) cancelled.delete(sale.id);
    },
  ],
  'add an article': [
    2,
    ({ app, userId, businessId }, { random }) =>
      app.createArticle({
        businessId,
        createdByUserId: userId,
        articleType: 'PRODUCT',
        name: `Article ${random.upTo(1000)}`,
        sellingPrice: 50 * (1 + random.upTo(40)),
        initialStock: random.upTo(20),
      }),
  ],
  'change a price': [
    3,
    async (actor, { random }) => {
      const article = random.pick(await read<ArticleRow>(actor, 'articles'));
      if (!article) return;
      await actor.app.updateArticle(article.id, { sellingPrice: 50 * (1 + random.upTo(40)) }, actor.userId);
    },
  ],
  'rename the shop': [
    1,
    ({ app, userId, businessId }, { random }) =>
      app.updateBusinessName(businessId, userId, `Chez ${random.upTo(1000)}`),
  ],
  'add a customer': [1, (actor, { random }) => addCustomer(actor, `Client ${random.upTo(1000)}`)],
  push: [5, ({ app }) => app.runSyncCycle(app.httpTransport)],
  pull: [4, ({ app, userId, businessId }) => app.pullForUser(businessId, userId)],
  'pull everything': [1, ({ app, businessId }) => app.forceFullResync(businessId)],
  'sign out': [1, ({ app }) => app.clearStoredSession()],
};

function chooseDeed(random: Random): string {
  const names = Object.entries(DEEDS).flatMap(([name, [weight]]) => Array<string>(weight).fill(name));
  return random.pick(names)!;
}

/** One thing that somebody does on one of the phones, on a line that may be bad, with a battery that may be empty. */
export async function liveAMoment(shop: Shop): Promise<void> {
  const { random, phones, service } = shop;
  const phone = random.pick(phones)!;
  changeTheLine(service, random);
  const actor = await whoWorks(phone);
  const names = actor ? [chooseDeed(random)] : ['sign in'];
  // The app sends and receives while somebody works.
  if (actor && random.chance(0.3)) names.push(random.pick(['push', 'pull'])!);
  const statementsLeft = random.chance(0.08) ? random.upTo(60) : Number.POSITIVE_INFINITY;
  shop.diary.push(
    `${phone.name}: ${names.join(' + ')}${statementsLeft < 60 ? `, dies after ${statementsLeft}` : ''}`,
  );
  const person = random.pick(shop.people)!;
  phone.power.statementsLeft = statementsLeft;
  const deeds = names.map((name) => (actor ? DEEDS[name]![1](actor, shop, phone) : signIn(phone, person)));
  const outcomes = await Promise.allSettled(deeds);
  if (isDead(phone)) await switchOn(phone);
  else for (const outcome of outcomes) if (outcome.status === 'rejected') throw outcome.reason;
  phone.power.statementsLeft = Number.POSITIVE_INFINITY;
  await new Promise((resolve) => setTimeout(resolve, 2));
}

function changeTheLine(service: Service, random: Random): void {
  if (random.chance(0.2)) service.recover();
  if (random.chance(0.05)) service.fail({ path: '*', lose: 'request' });
  if (random.chance(0.1)) {
    const path = random.pick(['/sync/push', '/sync/pull', '/sync/*', '*'])!;
    const times = 1 + random.upTo(5);
    const fault = random.pick([
      { lose: 'reply' },
      { lose: 'request' },
      { status: 500 },
      { delayMs: 20 },
    ] as const)!;
    service.fail({ path, times, ...fault });
  }
}

/** The line is good again, and the owner lets both phones send and receive everything. */
export async function closeTheDay(shop: Shop): Promise<void> {
  shop.service.recover();
  for (let round = 0; round < 2; round++) {
    for (const phone of shop.phones) {
      const { app } = phone;
      await signIn(phone, shop.owner);
      while ((await app.runSyncCycle(app.httpTransport)).succeeded > 0);
      await app.pullForUser(shop.businessId, shop.owner.userId);
    }
  }
  for (const { app } of shop.phones) {
    const { rowFailures } = await app.forceFullResync(shop.businessId);
    if (rowFailures?.length) throw new Error(rowFailures.join('\n'));
  }
}
