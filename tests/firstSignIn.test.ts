/*
 * Signs in on a new phone against a service that holds 3,000 articles and expects the whole shop,
 * whatever becomes of the file that takes in the first pull. The mock passes the real file to
 * `mockFate`, which leaves it alone while an old phone sets up the shop and is exchanged by each
 * case before the new phone signs in. A fate may throw, or give back a copy of the file with some
 * methods replaced. The same checks follow each fate: all the articles, one file asked for, no
 * folder left behind.
 */
import { existsSync } from 'node:fs';
import type { ReplyFile } from '@/platform/replyFile';
import { REPLY_FOLDER } from '@/platform/replyFile.node';
import { saveRecord } from '../local-service/records';
import { withService } from './support/service';
import { buyPhone, type Phone } from './twoPhones/phone';

/** What becomes of the file that a first pull goes into. */
let mockFate: (file: ReplyFile) => ReplyFile;
// Jest lifts this call above the imports and lets its factory name outer variables only if they
// begin with `mock`. `mockFate` is read when a file is asked for, not here, so it may be exchanged
// later.
jest.mock('@/platform/replyFile', () => {
  const real = jest.requireActual('@/platform/replyFile');
  const receiveIntoFile = (...asked: string[]) => mockFate(real.receiveIntoFile(...asked));
  return { ...real, receiveIntoFile };
});

const CODE = '123456';
const PHONE_NUMBER = '+22892000000';
const service = withService({ code: CODE });
const ARTICLES = 3_000;

async function signIn({ app }: Phone) {
  await app.requestOtp(PHONE_NUMBER);
  const { token, ...reply } = await app.verifyOtp(PHONE_NUMBER, CODE);
  return app.completeLocalLogin(PHONE_NUMBER, { ...reply, token: token! });
}

/** Long enough to be stored in several batches. */
beforeAll(async () => {
  mockFate = (file) => file;
  const old = await buyPhone('old');
  const { user, business } = await signIn(old);
  await old.app.runSyncCycle(old.app.httpTransport);
  // One description has 540 characters, 600 bytes in UTF-8, so the articles hold about 1.8 MB
  // uncompressed in descriptions alone. That takes the reply past the 1,000,000 bytes at which
  // some fates stop it.
  for (let index = 0; index < ARTICLES; index++) {
    const row = {
      id: `article-${index}`,
      business_id: business.id,
      article_type: 'PRODUCT',
      name: `Riz ${index}`,
      description: 'Parfumé, '.repeat(60),
      selling_price: 500,
      created_by_user_id: user.id,
      created_at: business.created_at,
      updated_at: business.created_at,
    };
    saveRecord(service.db, 'ARTICLE', { ownerId: business.id, row });
  }
});
beforeEach(() => jest.spyOn(console, 'warn').mockImplementation(() => {}));

/** Until so many bytes were read. */
function reading(file: ReplyFile, most: number) {
  let length = 0;
  const read = (wanted: number) => {
    // The limit is checked before a read, so the last piece may pass it: in pieces of 65,536 bytes
    // the 16th still comes through and brings the length to 1,048,576.
    const piece = length < most ? file.read(wanted) : new Uint8Array(0);
    length += piece.length;
    return piece;
  };
  return { read, isOver: () => length >= most };
}

const fail = (message: string): never => {
  throw new Error(message);
};

test.each<[string, (file: ReplyFile, phone: Phone) => ReplyFile]>([
  ['arrives', (file) => file],
  [
    'cannot be made',
    (file) => {
      // The real file exists by the time a fate runs, so it is removed first; otherwise it could
      // outlive the test and keep the folder there.
      file.remove();
      return fail('No space left on device');
    },
  ],
  ['is refused', (file) => ({ ...file, isWhole: () => fail('HTTP 500') })],
  [
    'breaks off',
    (file) => {
      const { read, isOver } = reading(file, 1_000_000);
      return { ...file, read, isWhole: () => (isOver() ? fail('unexpected end of stream') : false) };
    },
  ],
  [
    'lacks its end, and nobody says so',
    (file) => {
      const { read, isOver } = reading(file, 1_000_000);
      // Claims to be whole as soon as the limit is reached, so only the content can show that the
      // rest is missing.
      return { ...file, read, isWhole: isOver };
    },
  ],
  [
    'stands still, and nobody says so',
    (file) => ({ ...file, ...reading(file, 1_000_000), isWhole: () => false }),
  ],
  [
    'cannot be removed',
    (file) => {
      const remove = () => {
        file.remove();
        fail('No such file');
      };
      return { ...file, remove };
    },
  ],
  [
    'leaves no room for the records',
    (file, phone) => {
      const records = phone.files.get('sorimo.db')!;
      const size = Number(records.pragma('page_count', { simple: true }));
      // The database may grow by 100 pages, 409,600 bytes at SQLite's default page size, too
      // little for the articles. Removing the file lifts the limit, so a second try has room.
      records.pragma(`max_page_count = ${size + 100}`);
      const remove = () => {
        file.remove();
        records.pragma('max_page_count = 1000000');
      };
      return { ...file, remove };
    },
  ],
])('a new phone has the whole shop after its sign-in when the download %s', async (_what, fate) => {
  // What waits for more looks again at once.
  const { setTimeout: wait } = globalThis;
  jest
    .spyOn(globalThis, 'setTimeout')
    .mockImplementation(((run: () => void, ms: number, ...values: []) =>
      wait(run, ms === 100 ? 0 : ms, ...values)) as typeof setTimeout);
  const phone = await buyPhone('new');
  let files = 0;
  mockFate = (file) => {
    files++;
    return fate(file, phone);
  };
  const { user, business } = await signIn(phone);
  const db = await phone.app.getDatabase();
  expect(await db.first('SELECT count(*) AS count FROM articles')).toEqual({ count: ARTICLES });
  // Counted before the fate strikes, so a file that could not be made counts too: the shop must
  // then be filled without a second one.
  expect(files).toBe(1);
  // Each counted once, also when they were asked for twice.
  const { entitiesReceived } = await phone.app.forceFullResync(business.id, user.id);
  // Other records are counted as well, so the ratio is rounded: 3,003 received gives 1, while
  // articles counted twice would give 2.
  expect(Math.round(entitiesReceived! / ARTICLES)).toBe(1);
  expect(existsSync(REPLY_FOLDER)).toBe(false);
  jest.restoreAllMocks();
});
