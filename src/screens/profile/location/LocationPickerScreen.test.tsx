import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import type { Database } from '@/db/connection';
import { putPhoneAt } from '@/platform/position.node';
import { createShop, emptyDatabase, type Shop } from '../../../../tests/support/database';
import { openScreen, press } from '../../../../tests/support/screen';
import { LocationPickerScreen } from './LocationPickerScreen';

let db: Database;
let shop: Shop;
beforeEach(async () => {
  db = await emptyDatabase();
  shop = await createShop();
});

const here = { outcome: 'found', point: { latitude: 9.3, longitude: 2.6 } } as const;
const open = (mode?: 'personal') =>
  openScreen('LocationPicker', LocationPickerScreen, { params: { ...shop, mode } });
const pin = async () => (await screen.findByTestId('marker')).props.accessibilityValue.text;
const placeOf = (table: 'businesses' | 'users', id: string) =>
  db.first(`SELECT latitude, longitude FROM ${table} WHERE id = ?`, [id]);

test('a business: starts where the phone is, and saves the point that was tapped', async () => {
  await db.run('UPDATE businesses SET latitude = 1, longitude = 1');
  putPhoneAt(here);
  open();
  expect(await pin()).toBe('9.3, 2.6');
  await act(async () => {
    fireEvent(screen.getByTestId('map'), 'press', { latitude: 6.5, longitude: 2.7 });
  });
  await press('Confirmer cette position');
  expect(await screen.findByText('Position enregistrée')).toBeTruthy();
  expect(await placeOf('businesses', shop.businessId)).toEqual({ latitude: 6.5, longitude: 2.7 });
});

test.each([
  ['the stored position', 7.1, 1.2, '7.1, 1.2'],
  ['the default point, as half a position is none', 7.1, null, '6.3703, 2.3912'],
])('a person whose phone can’t tell: %s, which taps don’t move', async (_, latitude, longitude, expected) => {
  await db.run('UPDATE users SET latitude = ?, longitude = ?', [latitude, longitude]);
  putPhoneAt({ outcome: 'missing' });
  open('personal');
  expect(await pin()).toBe(expected);
  fireEvent(screen.getByTestId('map'), 'press', { latitude: 6.5, longitude: 2.7 });
  expect(await pin()).toBe(expected);
  await press('Confirmer cette position');
  await waitFor(async () =>
    expect(Object.values((await placeOf('users', shop.userId))!).join(', ')).toBe(expected),
  );
});
