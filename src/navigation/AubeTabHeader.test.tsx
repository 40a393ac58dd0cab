import { fireEvent, screen } from '@testing-library/react-native';
import type { GestureResponderEvent } from 'react-native';
import { isStrayTap } from '@/ui/strayTap';
import { createShop, emptyDatabase, type Shop } from '../../tests/support/database';
import { openScreen } from '../../tests/support/screen';
import { AubeTabHeader } from './AubeTabHeader';

let shop: Shop;
beforeEach(async () => {
  await emptyDatabase();
  shop = await createShop();
});

const entries = () =>
  ['Mon porte-monnaie', 'Mon Royaume', "Journal d'activité", 'Paramètres'].filter((name) =>
    screen.queryByRole('button', { name }),
  );

test('the menu names its user and business, and leads on with both', async () => {
  openScreen('MainTabs', AubeTabHeader, { session: shop });
  expect(entries()).toEqual([]);
  fireEvent.press(screen.getByRole('button', { name: 'Menu' }));
  expect(await screen.findByText('Awa')).toBeVisible();
  expect(await screen.findByText('Chez Awa')).toBeVisible();
  expect(entries()).toHaveLength(4);

  fireEvent.press(screen.getByRole('button', { name: 'Paramètres' }));
  expect(
    screen.getByText(`Settings {"businessId":"${shop.businessId}","userId":"${shop.userId}"}`),
  ).toBeVisible();
  expect(entries()).toEqual([]);
});

test('the activity log goes by the role alone', async () => {
  openScreen('MainTabs', AubeTabHeader, { session: { ...shop, role: 'SELLER', isOwner: true } });
  fireEvent.press(screen.getByRole('button', { name: 'Menu' }));
  expect(await screen.findByText('Chez Awa')).toBeVisible();
  expect(entries()).toEqual(['Mon porte-monnaie', 'Mon Royaume', 'Paramètres']);
});

test('a double tap in the menu presses nothing of the page that it opens', async () => {
  openScreen('MainTabs', AubeTabHeader, { session: shop });
  fireEvent.press(screen.getByRole('button', { name: 'Menu' }));
  const tap = (timestamp: number) =>
    ({ nativeEvent: { timestamp, pageX: 120, pageY: 300 } }) as unknown as GestureResponderEvent;
  fireEvent.press(await screen.findByRole('button', { name: 'Paramètres' }), tap(5000));
  expect(isStrayTap('Mot de passe', tap(5150))).toBe(true);
});
