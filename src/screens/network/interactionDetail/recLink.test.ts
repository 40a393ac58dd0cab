import { BOUTIQUE_BASE_URL } from '@/api/config';
import { parseRecLink } from './recLink';

const shop = `${BOUTIQUE_BASE_URL}/boutique/`;

test.each([
  [`Regarde ${shop}maman-riz?rec=Ab12, c'est bien`, { slug: 'maman-riz', token: 'Ab12' }],
  [`${shop}maman-riz`, null],
  [`${shop}maman-riz?rec=-12`, null],
  [`${shop}?rec=Ab12`, null],
  ['https://ailleurs.example/boutique/maman-riz?rec=Ab12', null],
])('%s', (text, link) => {
  expect(parseRecLink(text)).toEqual(link);
});
