import { withService } from '../tests/support/service';
import { addPerson } from '../tests/support/servicePerson';
import { addDemoShop } from './demo/shop';
import { FAMILIES } from './families';
import type { Paths } from './paths';

const service = withService();

/** What anybody may ask of a shop or a person whom they have nothing to do with. */
const FOR_EVERYBODY = [
  'GET /articles/:id/cancellation-rules',
  'GET /avis-article/:articleId',
  'GET /businesses/:id/supplier-articles/:articleId/offer',
  'GET /certification/:id/status',
  'GET /network/businesses/:id/availability',
  'GET /network/capacities/:id/articles',
  'GET /network/identities/:id/capacities',
  'GET /network/identities/:id/public-profile',
  'GET /referral-code/:code/check',
  'POST /external-content/:id/track-open',
];

/** Every path about something that has an id. */
function listPaths(): string[] {
  const found: string[] = [];
  const methods = ['get', 'post', 'put', 'patch', 'delete'];
  const verbs = Object.fromEntries(
    methods.map((method) => [
      method,
      (path: string) => path.includes('/:') && found.push(`${method.toUpperCase()} ${path}`),
    ]),
  );
  const paths = { signedIn: verbs, anyone: verbs } as unknown as Paths;
  for (const { addPaths } of FAMILIES) addPaths?.(paths, service.db, { sendCode: () => {} });
  return [...new Set(found)];
}

const RECORDS = ['USER', 'ARTICLE', 'ARTICLE_EXTERNAL_CONTENT', 'SALE', 'CHANGE_DUE'];

const firstIn = (place: string): string =>
  service.db.prepare<[], string>(`SELECT id FROM ${place} ORDER BY rowid`).pluck().get() ?? 'none';
const firstOf = (type: string): string => firstIn(`records WHERE type = '${type}'`);

/** One of each kind that a path may name. */
function listIds(): string[] {
  const tables = service.db
    .prepare<[], string>(
      `SELECT t.name FROM sqlite_master t, pragma_table_info(t.name) c
       WHERE t.type = 'table' AND c.name = 'id' AND t.name <> 'records'`,
    )
    .pluck()
    .all();
  return [...tables.map(firstIn), ...RECORDS.map(firstOf)];
}

test('a stranger with a valid token gets nothing of a shop but what is for everybody', async () => {
  await addDemoShop(service.db);
  const shop = firstOf('BUSINESS');
  const ids = [shop, ...listIds()];
  const stranger = addPerson(service, 'Sena');
  const body = { businessId: shop, actingIdentityId: shop, actor: 'CLIENT' };
  const answered = new Set<string>();
  for (const path of listPaths()) {
    const [method, pattern] = path.split(' ') as [string, string];
    const ask = async (id: string) => {
      const places = pattern.split('/:').length > 2 ? [shop, id] : [id];
      const address = pattern.replace(/:\w+/g, () => places.shift()!);
      const { status } = await stranger.ask(method, address, method === 'GET' ? undefined : body);
      if (status < 400 || status >= 500) answered.add(path);
    };
    await Promise.all(ids.map(ask));
  }
  expect([...answered].sort()).toEqual(FOR_EVERYBODY);
});
