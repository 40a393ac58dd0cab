import { type TextKey, TRANSLATIONS } from './texts';
import type { Texts } from './textTypes';

export const SUPPORTED_LANGUAGES = ['fr', 'en'] as const;
export type Language = (typeof SUPPORTED_LANGUAGES)[number];

export const isSupportedLanguage = (code: unknown): code is Language =>
  SUPPORTED_LANGUAGES.includes(code as Language);

export type TextParams = Record<string, string | number>;

/**
 * Gives the text of a key, each `{name}` replaced by its parameter.
 * A key may be built from a value when the value's type lists its members: t(`unit.${unit}`).
 */
export type Translate = (key: TextKey, params?: TextParams) => string;

/** Whether a key built from a stored or received value exists; other members of its family may be unknown here. */
export const isTextKey = (key: string): key is TextKey => Object.hasOwn(TRANSLATIONS, key);

export function translate(language: Language, key: TextKey, params: TextParams = {}): string {
  const text = (TRANSLATIONS as Texts)[key]?.[language] ?? key;
  return text.replace(/\{(\w+)\}/g, (place, name) => String(params[name] ?? place));
}
