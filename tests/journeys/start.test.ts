/*
 * Signs a trader up on one phone, restarts and syncs it, then signs in on a second phone, which
 * can know the shop's name only through the service.
 */
import { signIn, signUp } from './support/people';
import { read } from './support/screen';
import { openPhone, syncNow } from './support/world';

test('a new trader signs up, names the shop, and finds it again on a second phone', async () => {
  const first = await openPhone();
  const identifier = await signUp(first, 'Awa Mensah', 'Chez Awa');
  await read(first, 'Chez Awa');
  await first.restart();
  await read(first, 'Chez Awa');
  await syncNow(first);

  const second = await openPhone();
  await signIn(second, identifier);
  await read(second, 'Chez Awa');
});
