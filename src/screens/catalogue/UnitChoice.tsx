import { useTranslation } from '@/i18n/I18nProvider';
import { FormLabel } from '@/ui/fields';
import { SingleChoiceChips } from './KnownValueChips';
import type { ShownArticle } from './useArticle';
import type { KnownValues } from './useKnownValues';

/** The unit in the forms of an article. */
export function UnitChoice({ state, units }: { state: ShownArticle; units: KnownValues }) {
  const { t } = useTranslation();
  return (
    <>
      <FormLabel>{t('article.unitOfMeasure')}</FormLabel>
      <SingleChoiceChips
        known={units}
        chosen={state.shown.edit.unit}
        onChange={(unit) => state.change({ unit })}
        onType={(typedUnit) => state.change({ typedUnit })}
        addPlaceholder={t('catalogue.newUnitPlaceholder')}
      />
    </>
  );
}
