import { act, render, screen } from '@testing-library/react-native';
import { markServed } from '@/api/offlineCache';
import { I18nProvider } from '@/i18n/I18nProvider';
import { OfflineBanner } from './OfflineBanner';

const shown = () => screen.queryByText(/./)?.props.children ?? null;

test('the banner tells from when the figures are, and goes once the service answers again', () => {
  const banner = (force: boolean) => (
    <I18nProvider initialLanguage="en">
      <OfflineBanner force={force} />
    </I18nProvider>
  );
  render(banner(false));
  expect(shown()).toBeNull();
  act(() => markServed(new Date('2026-03-05T14:05:00').toISOString()));
  expect(shown()).toMatch(/^Offline: last known data \(5 Mar,? 14:05\)\.$/);
  act(() => markServed(null));
  expect(shown()).toBeNull();
  screen.rerender(banner(true));
  expect(shown()).toBe('Offline: last known data.');
});
