/*
 * Closes the app ever later during a sign-in, starts it again and checks that neither the phone
 * nor the service has lost anything. `signInUntil` sets how many statements the phone may still
 * run and tells whether it died of that; the loops go on until a sign-in gets through.
 * `sendEverything` then empties the outbox, and the results are read straight from the service's
 * database. The test in the middle closes nothing: it lets a sync pass overtake a sign-in that is
 * held up.
 */
import { findAccount } from '../local-service/accounts/accounts';
import { findRecord, listRecords } from '../local-service/records';
import { withService } from './support/service';
import { buyPhone, isDead, type Phone, switchOn } from './twoPhones/phone';

const CODE = '123456';
const service = withService({ code: CODE });

/** How many steps of the sign-in lie between two ends that are tried; `EVERY=1` tries each. */
const EVERY = Number(process.env.EVERY ?? 11);

// Each round buys a phone and signs in anew, and a smaller `EVERY` adds rounds.
jest.setTimeout(600_000);
beforeEach(() => jest.spyOn(console, 'warn').mockImplementation(() => {}));

/** Whose shop the next start opens. */
async function findOpened({ app }: Phone) {
  // Without a session, a user or a business the result is falsy. A shop may also be found without
  // a token, which tells the caller that the sign-in has yet to be repeated.
  const session = await app.loadSession();
  const user = session && (await app.getSignedInUser(session));
  const [business] = user ? await app.getBusinessesForUser(user.id) : [];
  return user && business && { user, business, token: session?.token };
}

async function signIn({ app }: Phone, phoneNumber: string): Promise<void> {
  await app.requestOtp(phoneNumber);
  const { token, ...reply } = await app.verifyOtp(phoneNumber, CODE);
  await app.completeLocalLogin(phoneNumber, { ...reply, token: token! });
}

/** Signs in on a phone whose app is closed after so many steps, and starts it again. Gives whether it came to that. */
async function signInUntil(steps: number, phone: Phone, phoneNumber: string): Promise<boolean> {
  phone.power.statementsLeft = steps;
  // An app that is closed midway makes the sign-in fail, which is expected here; what counts is
  // the state found after the restart.
  await signIn(phone, phoneNumber).catch(() => {});
  // Asked before the phone is switched on again, since afterwards it would no longer be dead.
  const wasClosed = isDead(phone);
  await switchOn(phone);
  return wasClosed;
}

/** The pass that a sign-in starts may still run: another one does nothing until it has ended, however much waits. */
async function sendEverything({ app }: Phone): Promise<void> {
  const db = await app.getDatabase();
  let isOtherRunning = false;
  for (let pass = 0; pass < 20 || isOtherRunning; pass++) {
    const { attempted } = await app.runSyncCycle(app.httpTransport);
    // A pass that tries nothing while entries wait is taken as a sign that another one is running.
    // If that is so after the 20th pass, a 21st follows, and so on until it changes.
    isOtherRunning = attempted === 0 && (await app.getWaitingEntries(db)).length > 0;
    await new Promise((resolve) => setTimeout(resolve, 10));
  }
}

test('an account begun on the phone loses nothing wherever its sign-in ends', async () => {
  let closed = true;
  // With the default of 11 the app ends after 1, 12, 23 statements and so on. The first sign-in
  // that is not cut short is still checked in full before the loop stops.
  for (let steps = 1; closed; steps += EVERY) {
    // Each round has a number of its own, +22891000012 for 12 steps, so the service meets an
    // account it does not know yet.
    const phoneNumber = `+228${91_000_000 + steps}`;
    const phone = await buyPhone('first');
    const begun = await phone.app.createUser({ firstName: '', phoneNumber, phoneVerified: false });
    const business = await phone.app.openInstantAccount(begun.id, phoneNumber);
    await phone.app.updateBusinessName(business.id, begun.id, 'Chez Esi');
    const article = await phone.app.createArticle({
      businessId: business.id,
      createdByUserId: begun.id,
      articleType: 'PRODUCT',
      name: 'Savon',
      sellingPrice: 500,
    });
    // Without a token each pass is refused, until everything is blocked.
    const db = await phone.app.getDatabase();
    // The sign-in has to set these entries going again, or the article would stay on the phone.
    await db.run(`UPDATE sync_queue SET sync_status = 'FAILED', retry_count = 20`);

    closed = await signInUntil(steps, phone, phoneNumber);

    const opened = await findOpened(phone);
    // `steps` stands on both sides only so that a failure names the round it came from.
    expect({ steps, shop: opened?.business.id }).toEqual({ steps, shop: business.id });
    // Without a token the home screen goes on asking for a password, which signs in.
    if (!opened?.token) await signIn(phone, phoneNumber);
    await sendEverything(phone);
    const owner = findAccount(service.db, 'phone_number', phoneNumber)?.user_id;
    const sent = findRecord(service.db, 'ARTICLE', article.id)?.row.name;
    expect({ steps, sent }).toEqual({ steps, sent: 'Savon' });
    expect(findRecord(service.db, 'BUSINESS', business.id)?.row).toMatchObject({
      owner_user_id: owner,
      business_name: 'Chez Esi',
    });
    // An array must match in length too, so exactly one membership may exist, and it must belong
    // to the account that the service knows.
    expect(listRecords(service.db, 'BUSINESS_USER', business.id)).toMatchObject([{ user_id: owner }]);
  }
});

test('a name given before the first sign-in arrives, though the clock is behind and the outbox was faster', async () => {
  const phoneNumber = '+22893000000';
  const phone = await buyPhone('late', -5_000);
  const begun = await phone.app.createUser({ firstName: '', phoneNumber, phoneVerified: false });
  await phone.app.openInstantAccount(begun.id, phoneNumber);
  await phone.app.updateUserFullName(begun.id, 'Esi', null);

  // Holds the sign-in at its profile request for half a second, which leaves time for the pass
  // below to go first.
  service.fail({ path: '/me/profile', delayMs: 500, times: 1 });
  const signingIn = signIn(phone, phoneNumber);
  // The sign-in is deliberately not awaited yet. As soon as its token is saved the outbox can
  // send, and that is the moment to catch.
  while (!(await phone.app.loadSession())?.token) await new Promise((resolve) => setTimeout(resolve, 5));
  await phone.app.runSyncCycle(phone.app.httpTransport);
  await signingIn;
  await sendEverything(phone);
  const owner = findAccount(service.db, 'phone_number', phoneNumber)!.user_id;
  expect(findRecord(service.db, 'USER', owner)?.row.first_name).toBe('Esi');
});

test('a new phone finds every shop wherever its first sign-in ends', async () => {
  const phoneNumber = '+22892000000';
  const old = await buyPhone('old');
  await signIn(old, phoneNumber);
  const { user } = (await findOpened(old))!;
  await old.app.updateUserFullName(user.id, 'Esi', 'Lawson');
  await old.app.updateUserLocation(user.id, 6.13, 1.22);
  const person = { first_name: 'Esi', last_name: 'Lawson', latitude: 6.13 };
  const { business: second } = await old.app.createBusiness({ ownerUserId: user.id });
  const shops = (await old.app.getBusinessesForUser(user.id)).map(({ id }) => id);
  // The id in the name shows at once if two shops were exchanged.
  for (const id of shops) await old.app.updateBusinessName(id, user.id, `Chez Esi ${id}`);
  await sendEverything(old);
  expect(shops).toContain(second.id);

  let closed = true;
  for (let steps = 1; closed; steps += EVERY) {
    const phone = await buyPhone('new');
    closed = await signInUntil(steps, phone, phoneNumber);

    // The app sends what waits, whichever screen it shows.
    await sendEverything(phone);
    const opened = await findOpened(phone);
    // A phone that opens a shop after its restart only catches up, as one already signed in; one
    // that finds none signs in from the start.
    if (opened) {
      await phone.app.pullForUser(opened.business.id, user.id);
      await phone.app.catchUpOnLogin(user.id);
    } else await signIn(phone, phoneNumber);
    await sendEverything(phone);
    const found = await phone.app.getBusinessesForUser(user.id);
    const expected = shops.map((id) => ({ id, business_name: `Chez Esi ${id}` }));
    expect({ steps, found }).toMatchObject({ steps, found: expected });
    expect(found).toHaveLength(2);
    expect({ steps, row: await phone.app.getUserById(user.id) }).toMatchObject({ steps, row: person });
    // The service must keep the person as well: a phone that is only half signed in must not send
    // an empty name over it.
    expect({ steps, ...findRecord(service.db, 'USER', user.id) }).toMatchObject({ steps, row: person });
    for (const row of expected) expect(findRecord(service.db, 'BUSINESS', row.id)?.row).toMatchObject(row);
  }
});
