import { quotePaper } from '../../../tests/support/quotePaper';
import { quotePage } from './quotePage';

test('whatever a quote says stays text, in the page and in its attributes', () => {
  const attack = '"><script>alert(1)</script>';
  const paper = JSON.stringify(quotePaper(2));
  const attacked = JSON.parse(paper, (_, value) => (typeof value === 'string' ? value + attack : value));
  const html = quotePage(attacked, null);
  expect(html).not.toContain('<script');
  expect(html).toContain('Riz parfumé&quot;&gt;&lt;script&gt;');
});
