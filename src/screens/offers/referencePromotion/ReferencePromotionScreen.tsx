/*
 * Renders the shared grouped form as a PROMOTION, passing on the route's params and the translated
 * texts; it keeps no state, so what is typed is the form's own matter.
 */
import { useTranslation } from '@/i18n/I18nProvider';
import { useParams } from '@/navigation/useNavigation';
import { GroupedOfferForm } from '../GroupedOfferForm';

/** Articles at a reduced price. */
export function ReferencePromotionScreen() {
  const { t } = useTranslation();
  return (
    <GroupedOfferForm
      {...useParams<'ReferencePromotion'>()}
      screen="ReferencePromotion"
      type="PROMOTION"
      title={t('referencePromotion.title')}
      subtitle={t('referencePromotion.subtitle')}
      namePlaceholder={t('referencePromotion.namePlaceholder')}
      submitLabel={t('referencePromotion.submitButton')}
    />
  );
}
