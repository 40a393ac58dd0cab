import type { BusinessRow, QuoteRow } from '@/db/rows';
import type { Language } from '@/i18n/translate';
import { translate } from '@/i18n/translate';
import { quoteDocument } from '@/screens/quotes/quoteDetail/quoteDocument';
import { totalsOf } from '@/services/quotes/quoteLines';
import type { QuoteLine } from '@/services/quotes/quotes';
import { formatAmount } from '@/ui/format';

const NAMES = ['Riz parfumé', 'Savon', 'Huile de palme rouge, bidon de 5 litres'];
const GREEN_DOT =
  'data:image/png;base64,iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNkiPnfDwAEIgICvZ1bGgAAAABJRU5ErkJggg==';

export const QUOTE_ID = '3f2a9c1e-5b7d-4e21-9c77-0a1b2c3d4e5f';

/** A quote as its screen would put it on paper: bare, or with all that can stand there. */
export function quotePaper(count: number, { language = 'fr' as Language, isBare = false } = {}) {
  const lines = Array.from({ length: count }, (_, index) => {
    const [quantity, discount] = [1 + (index % 4), index % 5 === 1 && !isBare ? 500 : 0];
    const line_total = 12_500 * quantity - discount;
    return { article_name: NAMES[index % 3], quantity, unit_price: 12_500, discount, line_total };
  }) as QuoteLine[];
  const quote = {
    id: QUOTE_ID,
    quote_number: 'D-2026-0A1B-000012',
    quote_date: '2026-12-22T17:44:00.000Z',
    ...totalsOf(lines),
    ...(!isBare && {
      customer_name: 'Marie-Antoinette Houngbédji',
      customer_phone: '+2290112345642',
      valid_until: '2027-01-20T23:00:00.000Z',
      comment: 'Livraison possible dès vendredi, <b>sauf</b> jour férié.',
      terms: 'Paiement à la livraison.',
    }),
  } as QuoteRow;
  const business = {
    business_name: 'Établissement Koudjo & Fils',
    phone_number: '+22890123456',
    ...(!isBare && { address: '12 rue du Marché', city: 'Lomé', logo_uri: GREEN_DOT }),
  } as BusinessRow;
  return quoteDocument({ quote, lines }, business, {
    t: (key, params) => translate(language, key, params),
    language,
    format: (amount) => formatAmount(amount, 'XOF', language),
  });
}
