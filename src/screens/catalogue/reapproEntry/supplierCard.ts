import type { Translate } from '@/i18n/translate';
import type { SupplierLink } from '@/services/catalogue/supplierLinks';
import type { SupplierOffer } from '@/services/catalogue/supplierOffers';
import { initialOf } from '@/services/initial';
import type { SupplierCard } from '@/ui/SupplierHand';

/** As the supplier says today; what was noted earlier, when nobody answers. */
export function availabilityOf(
  link: Pick<SupplierLink, 'availability'>,
  offer?: SupplierOffer,
): SupplierLink['availability'] {
  if (!offer?.found) return link.availability;
  if (offer.availability === 'DISPONIBLE') return 'OUI';
  return offer.availability === 'RUPTURE' ? 'NON' : 'INCONNU';
}

const LOOKS = {
  OUI: { text: 'reappro.availOui', tone: 'green' },
  NON: { text: 'reappro.availNon', tone: 'red' },
  INCONNU: { text: 'reappro.availInconnu', tone: 'grey' },
} as const;

export function supplierCard(
  link: SupplierLink,
  offer: SupplierOffer | undefined,
  format: (amount: number, currency?: string | null) => string,
  t: Translate,
): SupplierCard {
  const { text, tone } = LOOKS[availabilityOf(link, offer)];
  const price = offer?.price ?? null;
  return {
    id: link.id,
    tone,
    initial: initialOf(link.supplier_business_name),
    name: link.supplier_business_name || t('reappro.unknownSupplier'),
    subtitle: link.supplier_article_label ?? undefined,
    priceLabel: price === null ? t('reappro.priceUnknown') : format(price, offer?.currency),
    availLabel: t(text),
  };
}
