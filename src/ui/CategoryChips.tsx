import { useTranslation } from '@/i18n/I18nProvider';
import { RenamableChipRow } from './RenamableChipRow';
import { useCategories } from './useCategories';

interface CategoryChipsProps {
  businessId: string;
  categoryId: string | null;
  onChoose: (categoryId: string) => unknown;
  onRenamed?: () => void;
  /** Told what stands in the input of a new category, not confirmed yet. */
  onType?: (text: string) => void;
}

/** Files an article under one of the business's categories, or under a new one. */
export function CategoryChips({ businessId, categoryId, onChoose, onRenamed, onType }: CategoryChipsProps) {
  const { t } = useTranslation();
  const { categories, create, rename } = useCategories(businessId);
  // Two categories may bear one name: the chip stands for the first of them.
  const idOf = (name: string) => categories.find((category) => category.name === name)!.id;
  const chosen = categories.find((category) => category.id === categoryId);
  return (
    <RenamableChipRow
      items={[...new Set(categories.map((category) => category.name))]}
      selectedItems={chosen ? [chosen.name] : []}
      onToggle={(name) => onChoose(idOf(name))}
      onRename={(from, to) => rename(idOf(from), to)}
      onRenamed={onRenamed}
      onAdd={async (name) => onChoose((await create(name)).id)}
      onType={onType}
      addPlaceholder={t('boutique.newCategoryPlaceholder')}
    />
  );
}
