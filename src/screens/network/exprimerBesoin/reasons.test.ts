import { buildNaturalSentence } from './reasons';

test.each([
  [[], ''],
  [['Tout près'], 'Tout près.'],
  [['Tout près', 'Ouvert', 'Bien noté'], 'Tout près, ouvert et bien noté.'],
])('%j reads "%s"', (reasons, sentence) => {
  expect(buildNaturalSentence(reasons)).toBe(sentence);
});
