import { fireEvent, render, screen } from '@testing-library/react-native';
import { useState } from 'react';
import { I18nProvider } from '@/i18n/I18nProvider';
import { AmountField } from './AmountField';

function Form() {
  const [price, setPrice] = useState('');
  return <AmountField label="Prix" value={price} onChangeText={setPrice} />;
}

const field = () => screen.getByLabelText('Prix');
const type = (text: string, cursor: number) => {
  fireEvent(field(), 'selectionChange', { nativeEvent: { selection: { start: cursor, end: cursor } } });
  fireEvent.changeText(field(), text);
};

test('blanks come while typing at the end, and wait elsewhere until the field is left', () => {
  render(<Form />, { wrapper: I18nProvider });
  type('1500', 0);
  expect(field()).toHaveProp('value', '1 500');
  type('12 500', 1);
  type('1002 500', 2);
  expect(field()).toHaveProp('value', '1002 500');
  fireEvent(field(), 'blur');
  expect(field()).toHaveProp('value', '1 002 500');
});

test('once left it shows the amount as it was read, or what can’t be read', () => {
  render(<Form />, { wrapper: I18nProvider });
  for (const [typed, shown] of [
    ['12.500', '12 500'],
    ['1,234.50 F', '1 234,50'],
    ['0.20', '0,20'],
    ['cher', 'cher'],
  ]) {
    fireEvent.changeText(field(), typed!);
    fireEvent(field(), 'blur');
    expect(field()).toHaveProp('value', shown);
  }
});

test('a field that is only left is not changed', () => {
  const change = jest.fn();
  render(<AmountField label="Prix" value="1 500" onChangeText={change} />, { wrapper: I18nProvider });
  fireEvent(field(), 'blur');
  expect(change).not.toHaveBeenCalled();
});
