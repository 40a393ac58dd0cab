import { fireEvent, render, screen } from '@testing-library/react-native';
import { AccentButton, HeroButton, OutlineButton } from './buttons';

test.each([
  ['ready', {}, 'Encaisser', 1],
  ['saving', { loading: true }, '…', 0],
  ['disabled', { disabled: true }, 'Encaisser', 0],
  ['disabled while saving', { disabled: true, loading: true }, 'Encaisser', 0],
])('the main button, %s', (_, state, text, presses) => {
  const onPress = jest.fn();
  render(<HeroButton label="Encaisser" onPress={onPress} {...state} />);
  const button = screen.getByRole('button', { name: 'Encaisser', disabled: presses === 0 });
  fireEvent.press(button);
  expect(onPress).toHaveBeenCalledTimes(presses);
  expect(button).toHaveTextContent(text);
});

test('a call to action that is being sent hides its second line and can not be sent again', () => {
  const onPress = jest.fn();
  render(<AccentButton label="Commander" caption="Livraison demain" onPress={onPress} loading />);
  fireEvent.press(screen.getByRole('button'));
  expect(screen.getByRole('button')).toHaveTextContent('…');
  expect(onPress).not.toHaveBeenCalled();
});

test('a disabled outline button ignores the finger', () => {
  const onPress = jest.fn();
  render(<OutlineButton label="Supprimer" danger disabled onPress={onPress} />);
  fireEvent.press(screen.getByRole('button', { name: 'Supprimer' }));
  expect(onPress).not.toHaveBeenCalled();
});
