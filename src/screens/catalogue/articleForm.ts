import type { ArticleType, CreateArticleInput } from '@/services/catalogue/articles';
import { joinCommaList, parseCommaList } from '@/services/catalogue/commaList';
import { readAmount } from '@/ui/typedAmounts';

/** What can be asked of the customer who orders a service, in the order in which it is offered. */
export const REQUESTS = [
  'requiresDate',
  'requiresTime',
  'requiresGps',
  'requiresPeopleCount',
  'requiresDuration',
  'requiresComment',
] as const;

export type Request = (typeof REQUESTS)[number];

/** The unit, colours and sizes of a form, with what stands in the inputs that add one and was not confirmed. */
export interface ChosenValues {
  unit: string;
  colors: string[];
  sizes: string[];
  typedUnit: string;
  typedColors: string;
  typedSizes: string;
}

export const nothingTyped = { typedUnit: '', typedColors: '', typedSizes: '' };

/** Who types a colour and presses save at once wants that colour. */
export function withTyped(form: ChosenValues): Pick<ChosenValues, 'unit' | 'colors' | 'sizes'> {
  const all = (chosen: string[], typed: string) => [...new Set([...chosen, ...parseCommaList(typed)])];
  return {
    unit: form.typedUnit.trim() || form.unit,
    colors: all(form.colors, form.typedColors),
    sizes: all(form.sizes, form.typedSizes),
  };
}

/** A new article as it is typed. */
export interface ArticleForm extends ChosenValues {
  name: string;
  price: string;
  description: string;
  type: ArticleType;
  requests: readonly Request[];
}

export const emptyArticleForm: ArticleForm = {
  name: '',
  price: '',
  description: '',
  type: 'PRODUCT',
  unit: 'UNIT',
  requests: [],
  colors: [],
  sizes: [],
  ...nothingTyped,
};

export const canSaveArticle = (form: Pick<ArticleForm, 'name' | 'price'>): boolean =>
  form.name.trim() !== '' && (readAmount(form.price) ?? 0) > 0;

/** A unit that is no longer offered gives way to the first one that is. */
export const offeredUnit = (unit: string, offered: string[]): string =>
  offered.includes(unit) ? unit : (offered[0] ?? '');

/** What the form says of the article; who creates it, and where, is the caller's to add. */
export function articleFromForm(
  form: ArticleForm,
): Omit<CreateArticleInput, 'businessId' | 'createdByUserId'> {
  const { unit, colors, sizes } = withTyped(form);
  const article = {
    articleType: form.type,
    name: form.name.trim(),
    sellingPrice: readAmount(form.price) ?? 0,
    unitOfMeasure: unit,
    description: form.description.trim() || null,
  };
  if (form.type === 'SERVICE') {
    return { ...article, ...Object.fromEntries(form.requests.map((request) => [request, true])) };
  }
  return {
    ...article,
    availableColors: joinCommaList(colors) || null,
    availableSizes: joinCommaList(sizes) || null,
  };
}
