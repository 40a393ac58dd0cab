import { useTranslation } from '@/i18n/I18nProvider';
import { FormLabel } from '@/ui/fields';
import type { ChosenValues } from './articleForm';
import { MultipleChoiceChips, SingleChoiceChips } from './KnownValueChips';
import type { KnownValues } from './useKnownValues';

// What the articles of a business share, as every form of an article offers it.

interface Choice {
  form: ChosenValues;
  change: (part: Partial<ChosenValues>) => void;
}

interface UnitChoiceProps extends Choice {
  label: string;
  units: KnownValues;
}

export function UnitChoice({ label, units, form, change }: UnitChoiceProps) {
  const { t } = useTranslation();
  return (
    <>
      <FormLabel>{label}</FormLabel>
      <SingleChoiceChips
        known={units}
        chosen={form.unit}
        onChange={(unit) => change({ unit })}
        onType={(typedUnit) => change({ typedUnit })}
        addPlaceholder={t('catalogue.newUnitPlaceholder')}
      />
    </>
  );
}

interface ColorsAndSizesProps extends Choice {
  colors: KnownValues;
  sizes: KnownValues;
}

export function ColorAndSizeChoice({ colors, sizes, form, change }: ColorsAndSizesProps) {
  const { t } = useTranslation();
  return (
    <>
      <FormLabel>{t('catalogue.availableColors')}</FormLabel>
      <MultipleChoiceChips
        known={colors}
        chosen={form.colors}
        onChange={(chosen) => change({ colors: chosen })}
        onType={(typedColors) => change({ typedColors })}
        addPlaceholder={t('catalogue.newColorPlaceholder')}
      />
      <FormLabel>{t('catalogue.availableSizes')}</FormLabel>
      <MultipleChoiceChips
        known={sizes}
        chosen={form.sizes}
        onChange={(chosen) => change({ sizes: chosen })}
        onType={(typedSizes) => change({ typedSizes })}
        addPlaceholder={t('catalogue.newSizePlaceholder')}
      />
    </>
  );
}
