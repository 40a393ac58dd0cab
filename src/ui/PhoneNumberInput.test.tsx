import { fireEvent, render, screen } from '@testing-library/react-native';
import { act, useState } from 'react';
import { Text } from 'react-native';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { updateRow } from '@/db/writeRow';
import { I18nProvider } from '@/i18n/I18nProvider';
import { getAccess } from '@/services/accounts/access';
import { createShop, emptyDatabase } from '../../tests/support/database';
import { openScreen } from '../../tests/support/screen';
import { PhoneNumberInput } from './PhoneNumberInput';
import { splitPhoneValue } from './phoneCountries';

let setFromOutside: (value: string) => void;

function Form({ start }: { start: string }) {
  const [value, setValue] = useState(start);
  setFromOutside = setValue;
  return (
    <>
      <PhoneNumberInput value={value} onChangeValue={setValue} />
      <Text testID="value">{value}</Text>
    </>
  );
}

const open = (start = '') =>
  render(
    <SafeAreaProvider
      initialMetrics={{
        frame: { x: 0, y: 0, width: 390, height: 844 },
        insets: { top: 0, left: 0, right: 0, bottom: 0 },
      }}
    >
      <I18nProvider>
        <Form start={start} />
      </I18nProvider>
    </SafeAreaProvider>,
  );

const number = () => screen.getByLabelText('Numéro de téléphone');
const value = () => screen.getByTestId('value').props.children;

test('gives the international form while typing, and nothing without a digit', () => {
  open();
  fireEvent.changeText(number(), '01 12-34');
  expect(number().props.value).toBe('011234');
  expect(value()).toBe('+229011234');
  fireEvent.changeText(number(), '');
  expect(value()).toBe('');
});

test.each([
  ['+228 90 21 45 78', '+22890214578'],
  // As copied from a list of contacts, with its marks of direction.
  ['\u202a+228 90 21 45 78\u202c', '+22890214578'],
  ['(+228) 90-21-45-78', '+22890214578'],
  ['00228 90 21 45 78', '+22890214578'],
  ['+90214578', '+22990214578'],
  ['+999 123 456 789', '+229999123456789'],
  ['228 90 21', '+2292289021'],
  ['228 90 12 34 56', '+22890123456'],
  ['225 07 08 09 10 11', '+2250708091011'],
  ['97 11 22 33 445', '+22997112233445'],
  ['971 50 123 45 67', '+971501234567'],
])('%j pasted beside Bénin is %s', (pasted, stored) => {
  open();
  fireEvent.changeText(number(), pasted);
  expect(value()).toBe(stored);
});

test.each([
  ['+2290197000000', '0197000000'],
  ['+22670123456', '70123456'],
  ['+85291234567', '91234567'],
  ['0197000000', '0197000000'],
])('%s typed by hand has its dial code once', (typed, shown) => {
  open(`${typed.startsWith('+') ? typed.slice(0, 4) : '+229'}1`);
  fireEvent.changeText(number(), '');
  for (const key of typed) fireEvent.changeText(number(), number().props.value + key);
  expect(number().props.value).toBe(shown);
});

test('a country is found without its accents and changes the dial code', () => {
  open('+2290112345678');
  fireEvent.press(screen.getByLabelText('Pays : Bénin, +229'));
  fireEvent.changeText(screen.getByPlaceholderText('Chercher un pays...'), 'senegal');
  fireEvent.press(screen.getByLabelText('Sénégal, +221'));
  expect(value()).toBe('+2210112345678');
  fireEvent.changeText(number(), '');
  fireEvent.press(screen.getByLabelText('Pays : Sénégal, +221'));
  fireEvent.press(screen.getByLabelText('Algérie, +213'));
  expect(value()).toBe('');
});

test('empties only when its caller does', () => {
  open('+2290112345678');
  act(() => setFromOutside('+33612'));
  expect(number().props.value).toBe('0112345678');
  act(() => setFromOutside(''));
  expect(number().props.value).toBe('');
});

test.each([
  ['+2290112345678', 'bj', '0112345678'],
  ['+16841234', 'as', '1234'],
  ['+14165550123', 'ca', '4165550123'],
  ['+44 20 7946', 'gb', ' 20 7946'],
  [' 0112345678 ', 'bj', '0112345678'],
  ['+0123', 'bj', '+0123'],
])('%s starts on %s with "%s"', (stored, iso2, local) => {
  expect(splitPhoneValue(stored)).toMatchObject({ country: { iso2 }, number: local });
});

test('an empty field begins in the country of the open business, or else of who opened it', async () => {
  const db = await emptyDatabase();
  const shop = await createShop();
  const openIn = async (start: string, country: string) => {
    const { phoneNumber } = await getAccess(shop.businessId, shop.userId);
    openScreen('PayoutInfo', () => <Form start={start} />, { session: { ...shop, phoneNumber } });
    expect(await screen.findByLabelText(`Pays : ${country}`)).toBeTruthy();
    screen.unmount();
  };
  await openIn('', 'Togo, +228');
  await updateRow(db, 'businesses', shop.businessId, { phone_number: '+2348031234567' });
  await openIn('', 'Nigeria, +234');
  await openIn('+22890112233', 'Togo, +228');
  await openIn('0190112233', 'Bénin, +229');
  // A number from before countries were stored.
  await updateRow(db, 'businesses', shop.businessId, { phone_number: '90112233' });
  await openIn('', 'Bénin, +229');
});
