/*
 * Pins the text sent with a review: tags as chosen, comment trimmed, undefined when nothing is
 * left.
 */
import { reviewText } from './useLeaveReview';

test.each([
  [['Accueil', 'Qualité'], ' Merci ', 'Accueil · Qualité — Merci'],
  [['Qualité', 'Accueil'], '  ', 'Qualité · Accueil'],
  [[], 'Merci', 'Merci'],
  [[], ' ', undefined],
])('tags %p with "%s" are sent as "%s"', (tags, comment, text) => {
  expect(reviewText({ tags, comment })).toBe(text);
});
