/*
 * Checks the provider and its hook together with the real texts: the starting language, switching
 * it, and how `t` fills placeholders.
 */
import { act, renderHook } from '@testing-library/react-native';
import type { ReactNode } from 'react';
import { I18nProvider, useTranslation } from './I18nProvider';
import type { TextKey } from './texts';

/**
 * Returns the live `result` holder, not a value; read `result.current` again after a change to see
 * the new language.
 */
const translation = (initialLanguage?: string) =>
  renderHook(useTranslation, {
    wrapper: ({ children }: { children: ReactNode }) => (
      <I18nProvider initialLanguage={initialLanguage}>{children}</I18nProvider>
    ),
  }).result;

test('starts in French and follows a change of language', async () => {
  // 'pt' is not a supported language, so the provider starts with 'fr'.
  const result = translation('pt');
  expect(result.current.t('common.cancel')).toBe('Annuler');
  // `act` lets the new state render before the next line reads it.
  act(() => result.current.setLanguage('en'));
  expect(result.current.t('common.cancel')).toBe('Cancel');
});

test('fills placeholders with plain text and leaves what it does not know', () => {
  const { t } = translation().current;
  expect(t('otp.resendWithCooldown', { seconds: 42 })).toBe('Renvoyer le code (42s)');
  // A placeholder without a matching parameter stays visible as `{version}`, and the surplus
  // `other` is ignored.
  expect(t('drawer.version', { other: 1 })).toBe('version {version}');
  expect(t('accueil.orderCashedInTwice', { a: 'V-1', b: 'V-2' })).toMatch(/V-1 et V-2\. Annulez V-2\.$/);
  // A business may be called anything, also what a replacement would take for a command.
  expect(t('team.ejectedBody', { businessName: "Chez $& et $'" })).toContain("accès à Chez $& et $'. Un");
  // The cast gets a key past the type check that `TextKey` would refuse; at run time the key
  // itself comes back.
  expect(t('unit.unknown' as TextKey)).toBe('unit.unknown');
});
