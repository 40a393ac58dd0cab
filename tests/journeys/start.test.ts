import { signIn, signUp } from './support/people';
import { openPhone, syncNow } from './support/world';

test('a new trader signs up, names the shop, and finds it again on a second phone', async () => {
  const first = await openPhone();
  const identifier = await signUp(first, 'Awa Mensah', 'Chez Awa');
  await first.page.getByText('Chez Awa').waitFor();
  await first.restart();
  await first.page.getByText('Chez Awa').waitFor();
  await syncNow(first);

  const second = await openPhone();
  await signIn(second, identifier);
  await second.page.getByText('Chez Awa').waitFor();
});
