/*
 * Checks the feed against the demo shop: who appears in it, how far it reaches, when an offer ends
 * and whether its picture can be fetched.
 */
import { withService } from '../../tests/support/service';
import { addDemoShop } from '../demo/shop';
import { DEMO_PLACE, neighbourId } from '../network/neighbourhood';
import { changeRecord } from '../records';
import { offerFeed } from './feed';

const service = withService();

test('the feed shows what verified businesses nearby offer now', async () => {
  await addDemoShop(service.db);
  const titles = (position: typeof DEMO_PLACE | null) =>
    offerFeed(service.db, 'http://here', position).map(({ title }) => title);
  const near = titles(DEMO_PLACE);
  expect(near).toContain('Riz et huile à petit prix');
  expect(near).not.toContain('Nouveau riz local');
  // 0.3 degrees of latitude are about 33 km, beyond the radius of 15.
  expect(titles({ latitude: DEMO_PLACE.latitude + 0.3, longitude: DEMO_PLACE.longitude })).toEqual([]);
  // Order is left out of the comparison, since only a feed with a position is sorted by distance.
  expect(titles(null)).toEqual(expect.arrayContaining(near));

  const fair = neighbourId('Grossiste Akossombo', 'Foire des vivres');
  // One millisecond ago is enough to be over.
  changeRecord(service.db, 'OPPORTUNITY', fair, { date_end: new Date(Date.now() - 1).toISOString() });
  expect(titles(DEMO_PLACE)).not.toContain('Foire des vivres');

  const promotion = neighbourId('Grossiste Akossombo', 'Riz et huile à petit prix');
  const picture = 'data:image/png;base64,iVBORw0KGgo=';
  changeRecord(service.db, 'OPPORTUNITY', promotion, { image_uri: picture });
  // The picture is really fetched below, so the origin must be the running service's address.
  const [shown] = offerFeed(service.db, service.address, null).filter(({ id }) => id === promotion);
  const reply = await fetch(shown!.image_uri!);
  expect(reply.headers.get('Content-Type')).toBe('image/png');
  expect(Buffer.from(await reply.arrayBuffer()).toString('base64')).toBe('iVBORw0KGgo=');
});
