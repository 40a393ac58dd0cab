/*
 * Renders the shared grouped form as a SPECIAL_SALE and adds one choice of its own, the reason,
 * whose translated text becomes the description.
 */
import { useState } from 'react';
import { useTranslation } from '@/i18n/I18nProvider';
import { useParams } from '@/navigation/useNavigation';
import { FormLabel } from '@/ui/fields';
import { ChoicePills } from '../ChoicePills';
import { GroupedOfferForm } from '../GroupedOfferForm';

/**
 * The order is that of the pills. Each value is also the end of a translation key, as in
 * referenceSpecialSale.reasonFLASH, so a new one needs its text too.
 */
const REASONS = [
  'DESTOCKAGE',
  'LIQUIDATION',
  'ARRIVAGE',
  'FLASH',
  'EXCEPTIONNEL',
  'LIMITEE',
  'AUTRE',
] as const;
type SpecialSaleReason = (typeof REASONS)[number];

/** Articles at a special price, for a reason that buyers are told. */
export function ReferenceSpecialSaleScreen() {
  const { t } = useTranslation();
  // Null means no reason, and the description is then undefined. Pressing the chosen pill again
  // returns to null.
  const [reason, setReason] = useState<SpecialSaleReason | null>(null);
  return (
    <GroupedOfferForm
      {...useParams<'ReferenceSpecialSale'>()}
      screen="ReferenceSpecialSale"
      type="SPECIAL_SALE"
      title={t('referenceSpecialSale.title')}
      subtitle={t('referenceSpecialSale.subtitle')}
      namePlaceholder={t('referenceSpecialSale.namePlaceholder')}
      submitLabel={t('referenceSpecialSale.submitButton')}
      description={reason ? t(`referenceSpecialSale.reason${reason}`) : undefined}
    >
      <FormLabel>{t('referenceSpecialSale.reasonLabel')}</FormLabel>
      <ChoicePills
        choices={REASONS.map((value) => ({ value, label: t(`referenceSpecialSale.reason${value}`) }))}
        chosen={reason}
        onChoose={(value) => setReason(value === reason ? null : value)}
      />
    </GroupedOfferForm>
  );
}
