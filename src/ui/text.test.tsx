import { render, screen } from '@testing-library/react-native';
import { AText } from './text';

const drawn = (text: string) => {
  render(<AText testID="text">{text}</AText>);
  return screen.getByTestId('text').props.children;
};

test.each([
  ['Déjà un compte ?', 'Déjà un compte\u00a0?'],
  ['« Vendre » ouvre la vente', '«\u00a0Vendre\u00a0» ouvre la vente'],
  ['Reste 14\u202f500 F à payer', 'Reste 14\u00a0500\u00a0F à payer'],
  ['Riz Fin 25 kg', 'Riz Fin 25 kg'],
])('%s breaks only between words', (text, shown) => {
  expect(drawn(text)).toBe(shown);
});
