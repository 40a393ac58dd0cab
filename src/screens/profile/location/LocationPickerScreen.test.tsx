/*
 * Runs the location picker against a real test database and a phone whose position each test sets
 * with putPhoneAt. A test reads the pin from the marker's accessibility text and the saved place
 * from the table, so what is shown and what is written are checked apart. The position has to be
 * set before the screen opens, as the picker looks for it at once.
 */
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
/**
 * The marker is drawn only after a starting point was found, so waiting for it also waits until
 * the screen is ready to be pressed.
 */
const pin = async () => (await screen.findByTestId('marker')).props.accessibilityValue.text;
const placeOf = (table: 'businesses' | 'users', id: string) =>
  db.first(`SELECT latitude, longitude FROM ${table} WHERE id = ?`, [id]);

test('a business: starts where the phone is, and saves the point that was tapped', async () => {
  // The stored place differs from the phone's, so a pin at 9.3, 2.6 shows that the phone goes
  // first.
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
  ['missing', 'the stored position', 7.1, 1.2, '7.1, 1.2'],
  ['refused', 'the default point, as half a position is none', 7.1, null, '6.3703, 2.3912'],
] as const)(
  'a person whose place is %s: %s, which taps don’t move',
  async (outcome, _, latitude, longitude, expected) => {
    await db.run('UPDATE users SET latitude = ?, longitude = ?', [latitude, longitude]);
    putPhoneAt({ outcome });
    open('personal');
    expect(await pin()).toBe(expected);
    // For a person the map has no press handler, so the pin must read the same afterwards.
    fireEvent(screen.getByTestId('map'), 'press', { latitude: 6.5, longitude: 2.7 });
    expect(await pin()).toBe(expected);
    await press('Confirmer cette position');
    // The row is polled, as the press may return before the write is done. The columns are
    // selected as latitude, then longitude, so joined they read like the pin's text.
    await waitFor(async () =>
      expect(Object.values((await placeOf('users', shop.userId))!).join(', ')).toBe(expected),
    );
  },
);

test.each([
  [{ outcome: 'missing' }, 'OK', /^Position introuvable/],
  [{ ...here, outcome: 'rough' }, 'Annuler', /^Votre téléphone n'indique que le quartier/],
] as const)('a place in doubt is saved by nobody’s mistake: %j', async (fix, close, message) => {
  putPhoneAt(fix);
  open('personal');
  await pin();
  await press('Confirmer cette position');
  expect(await screen.findByText(message)).toBeTruthy();
  // The first press only told about the doubt. Once that dialog is closed, the row must still be
  // empty.
  await press(close);
  expect(await placeOf('users', shop.userId)).toEqual({ latitude: null, longitude: null });

  // Found at the second look, it is shown first.
  putPhoneAt({ outcome: 'found', point: { latitude: 6.2, longitude: 1.1 } });
  // This press finds a sure place and moves the pin to it, still without writing. Only the next
  // press, made with that pin in view, saves it.
  await press('Confirmer cette position');
  await waitFor(async () => expect(await pin()).toBe('6.2, 1.1'));
  expect(await placeOf('users', shop.userId)).toEqual({ latitude: null, longitude: null });
  await press('Confirmer cette position');
  expect(await screen.findByText('Position enregistrée')).toBeTruthy();
  expect(await placeOf('users', shop.userId)).toEqual({ latitude: 6.2, longitude: 1.1 });
});

// The tap replaces the doubtful start, so the first press on the button saves at once and no
// second look is made.
test('a pin that was put by hand is saved, also by a phone that knows only the area', async () => {
  putPhoneAt({ ...here, outcome: 'rough' });
  open();
  await pin();
  await act(async () => {
    fireEvent(screen.getByTestId('map'), 'press', { latitude: 6.5, longitude: 2.7 });
  });
  await press('Confirmer cette position');
  expect(await screen.findByText('Position enregistrée')).toBeTruthy();
  expect(await placeOf('businesses', shop.businessId)).toEqual({ latitude: 6.5, longitude: 2.7 });
});
