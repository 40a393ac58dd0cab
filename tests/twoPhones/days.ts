import { randomUUID } from 'node:crypto';
import type { PullResult } from '@/sync/pull';
import { setServiceClock } from '../../local-service/clock';
import { addNeighbourhood } from '../../local-service/network/neighbourhood';
import {
  changeRole,
  createPosition,
  createRole,
  employ,
  endEmployment,
  listEmployments,
} from '../../local-service/profile/team';
import { type Random, seeded } from '../../local-service/seededRandom';
import type { Service } from '../../local-service/service';
import { dressShops } from '../../local-service/shop/demo';
import { accounts, giveMoney } from '../../local-service/wallet/ledger';
import { setOperator } from '../../local-service/wallet/operators';
import type { Actor } from './area';
import { AREAS } from './areas';
import { chooseDeed, doDeed } from './deeds';
import { buyPhone, isDead, letSendByItself, type Phone, switchOn } from './phone';
import { findWrongSights } from './records';

interface Person {
  /** A phone number, or a login identifier. */
  login: string;
}

interface Seller {
  userId: string;
  position: { id: string; label: string; role_id: string };
}

export interface Shop {
  service: Service;
  random: Random;
  phones: Phone[];
  owner: Person;
  people: Person[];
  /** They have a shop of their own, and use these phones too on hard days. */
  neighbours: Person[];
  /** Those who work for the owner. */
  sellers: Seller[];
  businessId: string;
  /** What happened, for whoever has to understand a failure. */
  diary: string[];
}

const PASSWORD = 'Secret1!';
/** What the service sends to every phone number in this run. */
export const CODE = '123456';

let shopsOpened = 0;

/**
 * A shop begun on a phone that the service has never seen, by an owner who signs in later. One seller may see
 * everything, another only their own work.
 */
export async function openShop(
  service: Service,
  seed: number,
  { isHard = false, sendsByItself = false } = {},
): Promise<Shop> {
  addNeighbourhood(service.db);
  dressShops(service.db);
  const random = seeded(seed);
  // One second is enough for a row to look older than that of the service.
  const first = await buyPhone('first', isHard ? -1000 : 0);
  const phones = [first];
  for (const name of isHard ? ['second', 'third'] : ['second']) {
    phones.push(await buyPhone(name, (random.upTo(3) - 1) * 3_600_000));
  }
  if (sendsByItself) {
    for (const phone of phones) {
      phone.clockAheadMs += secondsOff(random);
      letSendByItself(phone);
    }
  }
  const owner = { login: `+228${90_000_000 + shopsOpened++}` };
  await beginAlone(first, owner.login, random);
  await signIn(first, owner);
  const { businessId } = (await whoWorks(first))!;
  await sendEverything(first);
  giveMoney(service.db, accounts.business(businessId), 1_000_000);

  const people = [owner];
  const sellers: Seller[] = [];
  for (const permissions of [['CLIENTS_VOIR_TOUS', 'TRANSACTIONS_VOIR_TOUTES'], []]) {
    const { pseudo, userId } = await first.app.signupPseudo(`Kofi ${seed}`, PASSWORD);
    people.push({ login: pseudo! });
    giveMoney(service.db, accounts.wallet(userId!), 100_000);
    const label = `Vendeur ${people.length}`;
    const role_id = createRole(service.db, businessId, label, permissions);
    const id = createPosition(service.db, businessId, label, role_id);
    sellers.push({ userId: userId!, position: { id, label, role_id } });
  }
  const neighbours = isHard ? [{ login: `+229${90_000_000 + shopsOpened}` }] : [];
  const shop = { service, random, phones, owner, people, neighbours, sellers, businessId, diary: [] };
  hireEverybody(shop);
  return shop;
}

/** No two clocks agree, even where they show the same hour. */
const secondsOff = (random: Random): number => 1000 * (random.upTo(11) - 5);

/** Some work under an account and a business that only this phone knows. */
async function beginAlone(phone: Phone, phoneNumber: string, random: Random): Promise<void> {
  const { id } = await phone.app.createUser({ firstName: 'Awa', phoneNumber, phoneVerified: false });
  await phone.app.openInstantAccount(id, phoneNumber);
  const actor = (await whoWorks(phone))!;
  for (const deed of [
    'add an article',
    'add a question and a link',
    'add a customer',
    'sell',
    'push',
    'sell',
    'cancel',
  ]) {
    await doDeed(deed, actor, random);
  }
}

/** Fails without a line, as it does for people. */
export async function signIn({ app }: Phone, { login }: Person): Promise<void> {
  const hasNumber = login.startsWith('+');
  if (hasNumber) await app.requestOtp(login);
  const { token, ...reply } = await (hasNumber
    ? app.verifyOtp(login, CODE)
    : app.loginPseudo(login, PASSWORD));
  if (!token) return;
  const complete = hasNumber ? app.completeLocalLogin : app.completeLoginPseudo;
  const { business } = await complete(login, { ...reply, token });
  await app.saveActiveBusinessId(business.id);
}

/** Who works on the phone, as the app finds out at its start. */
export async function whoWorks({ app }: Phone): Promise<Actor | null> {
  const session = await app.loadSession();
  const user = session && (await app.getSignedInUser(session));
  const [business] = user ? await app.getBusinessesForUser(user.id) : [];
  return user && business ? { app, userId: user.id, businessId: business.id } : null;
}

/** No two changes of a record fall into the same millisecond: people are not that fast. */
export const nextMoment = () => new Promise((resolve) => setTimeout(resolve, 2));

/** One thing that somebody does on one of the phones, on a line that may be bad, with a battery that may be empty. */
export async function liveAMoment(shop: Shop): Promise<void> {
  const { random, diary } = shop;
  const phone = random.pick(shop.phones)!;
  changeTheLine(shop);
  for (const area of AREAS) if (random.chance(0.02)) area.happens?.(shop.service.db, shop.businessId, random);
  const actor = await whoWorks(phone);
  const deeds = actor ? [await chooseDeed(actor, random)] : ['sign in'];
  // The app sends and receives while somebody works.
  if (actor && random.chance(0.3)) deeds.push(random.pick(['push', 'pull'])!);
  const statementsLeft = random.chance(0.08) ? random.upTo(80) : Number.POSITIVE_INFINITY;
  diary.push(
    `${phone.name}: ${deeds.join(' and ')}${statementsLeft < 80 ? `, dies after ${statementsLeft}` : ''}`,
  );

  if (actor && random.chance(0.03)) dismiss(shop, actor);
  const person = random.pick(shop.people)!;
  if (!actor) hireEverybody(shop);
  phone.power.statementsLeft = statementsLeft;
  const outcomes = await Promise.allSettled(
    deeds.map((deed) => (actor ? doDeed(deed, actor, random) : signIn(phone, person))),
  );
  // The pause of withdrawals after a sign-in would outlast the run.
  if (!actor) shop.service.db.exec('DELETE FROM wallet_freezes');
  if (isDead(phone)) await switchOn(phone);
  phone.power.statementsLeft = Number.POSITIVE_INFINITY;
  for (const outcome of outcomes) {
    if (outcome.status === 'rejected') diary.push(`  ${outcome.reason}`);
  }
  await nextMoment();
}

const RIGHTS = [
  [],
  ['TRANSACTIONS_VOIR_TOUTES'],
  ['CLIENTS_VOIR_TOUS'],
  ['CLIENTS_VOIR_TOUS', 'TRANSACTIONS_VOIR_TOUTES'],
];

/** Now and then a seller may see more or less than before, and a phone is set to another day. */
export function changeRightsAndClocks({ service, random, phones, sellers, businessId, diary }: Shop): void {
  if (random.chance(0.08)) {
    const seller = random.pick(sellers)!;
    const rights = random.pick(RIGHTS)!;
    diary.push(`${seller.position.label} has these rights now: ${rights}`);
    changeRole(service.db, { id: seller.position.role_id, business_id: businessId }, rights);
  }
  if (random.chance(0.05)) {
    const phone = random.pick(phones)!;
    const hours = 20 * (random.upTo(9) - 4);
    diary.push(`${phone.name}: its clock is ${hours} hours ahead now`);
    const aheadMs = hours * 3_600_000 + secondsOff(random);
    const later = (aheadMs - phone.clockAheadMs) / 1000;
    phone.clockAheadMs = aheadMs;
    // Here a push, another time of day and a new start can come within one second. For people they don't: after a start,
    // the phone knows what it has just sent by the time of day.
    phone.files
      .get('sorimo.db')!
      .prepare(`UPDATE sync_queue SET last_attempt_at = strftime('%Y-%m-%dT%H:%M:%fZ', last_attempt_at, ?)`)
      .run(`${later} seconds`);
  }
}

const PAGE = '<!DOCTYPE html><h1>Rechargez votre forfait</h1>';

/** Minutes in which the service is unwell, somebody on the way answers for it, or replies stop half-way. */
const TROUBLES = [
  { status: 502 },
  { status: 503, body: PAGE },
  { status: 429 },
  { status: 403, body: PAGE },
  { status: 200, body: PAGE },
  { lose: 'half' },
] as const;

/** The hard days: troubles of the service and its clock, a neighbour who uses the phones too, starts in flight mode. */
export async function makeItHard({
  service,
  random,
  phones,
  people,
  neighbours,
  diary,
}: Shop): Promise<void> {
  if (random.chance(0.08)) {
    const trouble = random.pick(TROUBLES)!;
    const path = random.pick(['/sync/push', '/sync/*', '*'])!;
    diary.push(`from now on: ${path} ${JSON.stringify(trouble)}`);
    service.fail({ path, ...trouble });
    for (const phone of phones) await syncAsEveryMinute(phone);
  }
  if (random.chance(0.05)) {
    const hours = random.pick([0, 0, 1, 23, -20])!;
    diary.push(`the service's clock is ${hours} hours ahead now`);
    setServiceClock(hours * 3_600_000);
  }
  if (random.chance(0.03)) {
    const phone = random.pick(phones)!;
    const person = random.pick([...neighbours, ...people])!;
    diary.push(`${phone.name}: ${person.login} takes it over`);
    await phone.app.clearStoredSession();
    await signIn(phone, person).catch((error) => diary.push(`  ${error}`));
  }
  if (random.chance(0.04)) {
    const phone = random.pick(phones)!;
    diary.push(`${phone.name}: a start in flight mode`);
    service.fail({ path: '*', lose: 'request', times: 4 });
    await switchOn(phone);
    await phone.app.tryBlockedOperationsOnce();
    await syncAsEveryMinute(phone);
  }
}

async function syncAsEveryMinute(phone: Phone): Promise<void> {
  await phone.app.runSyncCycle(phone.app.httpTransport);
  const actor = await whoWorks(phone);
  if (actor) await phone.app.pullForUser(actor.businessId, actor.userId);
}

/** Phones that have taken the shop or the name from its owner. */
export async function findLockedOut({ phones, businessId, owner, diary }: Shop): Promise<string[]> {
  const faults: string[] = [];
  for (const { app, name } of phones) {
    const session = await app.loadSession();
    if (session?.phoneNumber !== owner.login) continue;
    const user = await app.getSignedInUser(session);
    const shop = await app.getBusinessById(businessId);
    if (!user || shop?.owner_user_id !== user.id) continue;
    if ((await app.getUserRoleForBusiness(businessId, user.id)) !== 'OWNER') {
      faults.push(`${name} has taken the shop from its owner after "${diary.at(-1)}"`);
    }
    if (!user.first_name) faults.push(`${name} has lost the owner's name after "${diary.at(-1)}"`);
  }
  return faults;
}

/** What sellers miss on a phone, or see there without the right, whatever they were allowed before. */
export async function tryAllRights(shop: Shop): Promise<string[]> {
  const { service, phones, people, sellers, businessId } = shop;
  const faults: string[] = [];
  for (const [index, { userId, position }] of sellers.entries()) {
    for (const rights of [...RIGHTS, []]) {
      changeRole(service.db, { id: position.role_id, business_id: businessId }, rights);
      for (const phone of phones) {
        await signIn(phone, people[index + 1]!);
        // The first pull tells that there is more to see, the second brings it.
        for (let pull = 0; pull < 2; pull++) requireWhole(await phone.app.pullForUser(businessId, userId));
        faults.push(...findWrongSights(phone, shop, userId, rights));
      }
    }
  }
  return faults;
}

/** The owner removes whoever works on the phone, in the middle of the work; nobody removes the owner. */
export function dismiss({ service, diary, businessId }: Shop, { userId }: Pick<Actor, 'userId'>): void {
  for (const employment of findWork(service, businessId, userId)) {
    diary.push('who works here is dismissed');
    endEmployment(service.db, employment);
  }
}

const findWork = ({ db }: Service, businessId: string, userId: string) =>
  listEmployments(db, 'business_id', businessId).filter(
    (employment) => employment.user_id === userId && employment.status === 'ACTIVE',
  );

/** Also whoever was dismissed. */
function hireEverybody({ service, sellers, businessId }: Shop): void {
  for (const { userId, position } of sellers) {
    if (findWork(service, businessId, userId).length > 0) continue;
    employ(service.db, { id: randomUUID(), businessId, userId, position, role: 'SELLER' });
  }
}

function changeTheLine({ service, random, diary }: Shop): void {
  if (random.chance(0.2)) service.recover();
  if (random.chance(0.1))
    setOperator(service.db, random.pick(['SUCCESSFUL', 'FAILED', null] as const) ?? null, 5);
  if (random.chance(0.05)) {
    // Until it recovers: the server is down, or cannot be reached.
    const fault = random.pick([{ status: 500 }, { lose: 'request' }, { lose: 'reply' }] as const);
    diary.push(`from now on: ${JSON.stringify(fault)}`);
    service.fail({ path: '*', ...fault });
  }
  if (random.chance(0.1)) {
    const path = random.pick(['/sync/push', '/sync/pull', '/sync/*', '/businesses/*', '*'])!;
    const fault = random.pick([
      { lose: 'reply' },
      { lose: 'request' },
      { status: 500 },
      { delayMs: 20 },
    ] as const);
    const failure = { path, times: 1 + random.upTo(5), ...fault };
    diary.push(`the line gets worse: ${JSON.stringify(failure)}`);
    service.fail(failure);
  }
  if (random.chance(0.1)) {
    const lose = random.pick(['half', undefined] as const);
    diary.push(`the next pulls come slowly, in another order${lose ? ', and break off' : ''}`);
    service.fail({
      path: '/sync/pull',
      times: 1 + random.upTo(3),
      rewrite: inAnotherOrder(seeded(random.upTo(1e6))),
      lose,
    });
  }
}

/** Enough for the phone to store what it has before the rest comes, also when only half of it comes. */
const LONG_BLANK = ' '.repeat(1_200_000);

/** The types of a pull shuffled, and one of them so long that it comes in two parts. */
const inAnotherOrder = (random: Random) => (text: string) => {
  const reply = JSON.parse(text);
  if (!reply.entities) return text;
  const types = Object.entries<object[]>(reply.entities).map((type) => ({ type, place: random.upTo(1000) }));
  types.sort((one, other) => one.place - other.place);
  const cut = random.upTo(types.length);
  const lists = types.map(({ type: [name, rows] }, index) => {
    const texts = rows.map((row) => JSON.stringify(row));
    if (index === cut) texts.splice(texts.length / 2, 1, LONG_BLANK + (texts[texts.length >> 1] ?? ''));
    return `"${name}":[${texts}]`;
  });
  return `{"success":true,"serverTime":"${reply.serverTime}","entities":{${lists}}}`;
};

/**
 * The line is good again, and everybody lets the phones send and receive. The next day begins with the seller
 * who sees least, and ends with the owner.
 */
export async function closeTheDay(shop: Shop): Promise<void> {
  shop.service.recover();
  setServiceClock(0);
  hireEverybody(shop);
  // What a phone has just sent is looked at for ten seconds, and on a busy machine the evening is longer than that.
  for (const phone of shop.phones) await syncAsEveryMinute(phone);
  for (const person of [...shop.neighbours, ...shop.people, shop.owner]) await workOnEachPhone(shop, person);
  shop.service.db.exec(`UPDATE records SET received_at = datetime(received_at, '-1 day')`);
  for (const person of [shop.people.at(-1)!, shop.owner]) await workOnEachPhone(shop, person);
  const actor = (await whoWorks(shop.phones[0]!))!;
  for (const area of AREAS) await area.lastDeed?.(actor, shop.random);
  // A pull may find that rows have to be brought into line, which the other phone then receives. Those of a neighbour's
  // shop wait for the neighbour, and somebody's hearts for them.
  for (let round = 1; shop.phones.some(hasWork); round++) {
    if (round > 8) throw new Error(`The phones never come to rest: ${shop.phones.flatMap(listWork)}`);
    const people = round > 3 ? shop.people : [];
    for (const person of [...shop.neighbours, ...people, shop.owner]) await workOnEachPhone(shop, person);
  }
}

const listWork = (phone: Phone): string[] =>
  phone.files
    .get('sorimo.db')!
    .prepare<[], string>(
      `SELECT entity_type || ' ' || entity_id FROM sync_queue WHERE sync_status <> 'COMPLETED'`,
    )
    .pluck()
    .all();

const hasWork = (phone: Phone): boolean => listWork(phone).length > 0;

async function workOnEachPhone({ phones }: Shop, person: Person): Promise<void> {
  for (const phone of phones) {
    await signIn(phone, person);
    await phone.app.finishEarlierPurchases((await whoWorks(phone))!.userId);
    await sendEverything(phone);
  }
  for (const phone of phones) {
    const { businessId, userId } = (await whoWorks(phone))!;
    requireWhole(await phone.app.pullForUser(businessId, userId));
  }
}

export async function pullEverything({ phones }: Shop): Promise<void> {
  for (const phone of phones) {
    const { businessId, userId } = (await whoWorks(phone))!;
    requireWhole(await phone.app.forceFullResync(businessId, userId));
  }
}

function requireWhole({ success, errorMessage, rowFailures }: PullResult): void {
  if (!success || rowFailures?.length) throw new Error(`A pull failed: ${errorMessage} ${rowFailures}`);
}

/** Pushes until nothing waits any more. A pass that runs already makes the next one end at once. */
export async function sendEverything({ app, name }: Phone): Promise<void> {
  for (let pass = 0; pass < 500; pass++) {
    await app.runSyncCycle(app.httpTransport);
    await new Promise((resolve) => setTimeout(resolve, 5));
    await app.refreshSyncStatus();
    if (app.getSyncStatus().pending === 0) return;
  }
  const waiting = await app.getWaitingEntries(await app.getDatabase());
  const texts = waiting.map((entry) => `${entry.entity_type} ${entry.entity_id}: ${entry.error_message}`);
  throw new Error(`${name} never sends ${texts.join(', ')}`);
}
