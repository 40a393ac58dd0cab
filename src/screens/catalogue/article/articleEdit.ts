import type { ArticleRow } from '@/db/rows';
import type { Language } from '@/i18n/translate';
import { type ChosenValues, canSaveArticle, nothingTyped, withTyped } from '@/screens/catalogue/articleForm';
import type { ArticleChanges } from '@/services/catalogue/articles';
import { listChange, parseCommaList } from '@/services/catalogue/commaList';
import { readUnsigned } from '@/ui/readNumber';
import { amountText, readAmount } from '@/ui/typedAmounts';

/** What the edit form holds until it is saved. */
export interface ArticleEdit extends ChosenValues {
  name: string;
  price: string;
  description: string;
  threshold: string;
  asksPosition: boolean;
  categoryId: string | null;
  /** Typed as a new one and not confirmed yet, as the unit and the colours can be. */
  typedCategory: string;
  typedQuestion: string;
}

export const editOf = (article: ArticleRow, language: Language): ArticleEdit => ({
  name: article.name,
  price: amountText(article.selling_price, language),
  description: article.description ?? '',
  threshold: String(article.low_stock_threshold ?? ''),
  unit: article.unit_of_measure,
  asksPosition: article.requires_gps !== 0,
  colors: parseCommaList(article.available_colors),
  sizes: parseCommaList(article.available_sizes),
  categoryId: article.category_id,
  typedCategory: '',
  typedQuestion: '',
  ...nothingTyped,
});

/** What a form began with, once a text in it was given another name on all articles. */
export const withRenamed = (
  opened: ArticleEdit,
  field: 'unit' | 'colors' | 'sizes',
  [from, to]: [from: string, to: string],
): ArticleEdit => {
  const rename = (text: string) => (text === from ? to : text);
  const value = opened[field];
  return { ...opened, [field]: Array.isArray(value) ? [...new Set(value.map(rename))] : rename(value) };
};

/** A product under stock control can't be without its alert threshold. */
export const canSaveEdit = (edit: ArticleEdit, tracked: boolean): boolean =>
  canSaveArticle(edit) && (!tracked || readUnsigned(edit.threshold) !== null);

/**
 * What saving writes. What the form doesn't show for this article stays as it is stored, and so does what was left as
 * the form `opened` with it: another phone may have changed it since.
 */
export function changesOf(
  edit: ArticleEdit,
  opened: ArticleEdit,
  { type, tracked }: { type: ArticleRow['article_type']; tracked: boolean },
): ArticleChanges {
  const ifTouched = <Value>(field: keyof ArticleEdit, value: Value) =>
    edit[field] === opened[field] ? undefined : value;
  const { unit, colors, sizes } = withTyped(edit);
  const price = readAmount(edit.price) ?? undefined;
  return {
    name: ifTouched('name', edit.name.trim()),
    sellingPrice: price === readAmount(opened.price) ? undefined : price,
    description: ifTouched('description', edit.description.trim() || null),
    unitOfMeasure: unit === opened.unit ? undefined : unit,
    categoryId: ifTouched('categoryId', edit.categoryId),
    ...(tracked && { lowStockThreshold: ifTouched('threshold', readUnsigned(edit.threshold)) }),
    ...(type === 'SERVICE'
      ? { requiresGps: ifTouched('asksPosition', edit.asksPosition) }
      : {
          availableColors: listChange(opened.colors, colors),
          availableSizes: listChange(opened.sizes, sizes),
        }),
  };
}
