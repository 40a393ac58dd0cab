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
  ['Total 3 250 FCFA', 'Total 3\u00a0250\u00a0FCFA'],
  ['Riz Fin 25 kg × 2', 'Riz Fin 25\u00a0kg ×\u00a02'],
  ['Reçu R-2026-A1B2-000031', 'Reçu R-\u20602026-\u2060A1B2-\u2060000031'],
  ['5 × Riz, 7 % de moins', '5\u00a0×\u00a0Riz, 7\u00a0% de moins'],
])('%s breaks only between words', (text, shown) => {
  expect(drawn(text)).toBe(shown);
});
