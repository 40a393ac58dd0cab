/*
 * Shares the current language, its setter and a matching translate function with the component
 * tree through a React context.
 */
import { createContext, type ReactNode, useContext, useState } from 'react';
import { isSupportedLanguage, type Language, type Translate, translate } from './translate';

interface Translation {
  language: Language;
  setLanguage: (language: Language) => void;
  t: Translate;
}

/**
 * Null marks the absence of a provider, which lets `useTranslation` tell it apart from a real
 * value.
 */
const TranslationContext = createContext<Translation | null>(null);

interface I18nProviderProps {
  children: ReactNode;
  initialLanguage?: string;
}

/** Holds the language of the whole app; the user's own choice is stored with the user, not here. */
export function I18nProvider({ children, initialLanguage }: I18nProviderProps) {
  // `initialLanguage` counts on the first render only; a later change of the prop does not switch
  // the language. Undefined or unsupported values give 'fr'.
  const [language, setLanguage] = useState<Language>(
    isSupportedLanguage(initialLanguage) ? initialLanguage : 'fr',
  );
  // Bound to the language of this render: a `t` kept from before `setLanguage` goes on answering
  // in the old one.
  const t: Translate = (key, params) => translate(language, key, params);
  return <TranslationContext value={{ language, setLanguage, t }}>{children}</TranslationContext>;
}

export function useTranslation(): Translation {
  const translation = useContext(TranslationContext);
  if (!translation) throw new Error('useTranslation() appelé hors de <I18nProvider>.');
  return translation;
}
