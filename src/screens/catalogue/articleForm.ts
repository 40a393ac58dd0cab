import type { ArticleType, CreateArticleInput } from '@/services/articles';
import { joinCommaList } from '@/services/commaList';
import { readNumber } from '@/ui/readNumber';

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

/** A new article as it is typed. */
export interface ArticleForm {
  name: string;
  price: string;
  description: string;
  type: ArticleType;
  unit: string;
  requests: readonly Request[];
  colors: string[];
  sizes: string[];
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
};

export const canSaveArticle = (form: Pick<ArticleForm, 'name' | 'price'>): boolean =>
  form.name.trim() !== '' && (readNumber(form.price) ?? 0) > 0;

/** A unit that is no longer offered gives way to the first one that is. */
export const offeredUnit = (unit: string, offered: string[]): string =>
  offered.includes(unit) ? unit : (offered[0] ?? '');

/** What the form says of the article; who creates it, and where, is the caller's to add. */
export function articleFromForm(
  form: ArticleForm,
): Omit<CreateArticleInput, 'businessId' | 'createdByUserId'> {
  const article = {
    articleType: form.type,
    name: form.name.trim(),
    sellingPrice: readNumber(form.price) ?? 0,
    unitOfMeasure: form.unit,
    description: form.description.trim() || null,
  };
  if (form.type === 'SERVICE') {
    return { ...article, ...Object.fromEntries(form.requests.map((request) => [request, true])) };
  }
  return {
    ...article,
    availableColors: joinCommaList(form.colors) || null,
    availableSizes: joinCommaList(form.sizes) || null,
  };
}
