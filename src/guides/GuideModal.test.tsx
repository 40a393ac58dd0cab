import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { useState } from 'react';
import { I18nProvider } from '@/i18n/I18nProvider';
import { speak, stopSpeaking } from '@/platform/speech';
import { GuideModal } from './GuideModal';
import { GUIDES } from './guides';

jest.mock('@/platform/speech', () => ({ speechAvailable: true, speak: jest.fn(), stopSpeaking: jest.fn() }));

let open: (visible: boolean) => void;

function Help({ guide }: { guide: string }) {
  const [visible, setVisible] = useState(true);
  open = setVisible;
  return <GuideModal screen={guide} visible={visible} onClose={() => setVisible(false)} />;
}

const renderGuide = (guide: string, language: string) =>
  render(
    <I18nProvider initialLanguage={language}>
      <Help guide={guide} />
    </I18nProvider>,
  );

const press = (name: string) => fireEvent.press(screen.getByRole('button', { name }));

test('walks through the cards, reads one aloud, and starts over when opened again', () => {
  renderGuide('Accueil', 'en');
  expect(screen.getByText('Step 1 of 3')).toBeTruthy();
  press('Next');
  press('Listen');
  const { title, text } = GUIDES.Accueil![1]!;
  expect(speak).toHaveBeenCalledWith(`${title.en}. ${text.en}`, 'en');

  jest.mocked(stopSpeaking).mockClear();
  press('Next');
  expect(stopSpeaking).toHaveBeenCalled();
  expect(screen.queryByRole('button', { name: 'Skip' })).toBeNull();
  press('Done');
  expect(screen.queryByText('Step 3 of 3')).toBeNull();

  act(() => open(true));
  expect(screen.getByText('Step 1 of 3')).toBeTruthy();
  jest.mocked(stopSpeaking).mockClear();
  press('Skip');
  expect(stopSpeaking).toHaveBeenCalled();
});

test('a screen without a guide says so', () => {
  renderGuide('constructor', 'fr');
  expect(screen.getByText("Besoin d'aide ?")).toBeTruthy();
  expect(screen.getByText('Étape 1 sur 1')).toBeTruthy();
});

test.each(Object.entries(GUIDES))('%s: the cards are short', (_, cards) => {
  expect(cards.length).toBeLessThanOrEqual(4);
  for (const { title, text } of cards) {
    for (const language of ['fr', 'en'] as const) {
      expect(title[language]).toMatch(/^.{3,36}$/);
      expect(text[language]).toMatch(/^.{28,135}$/);
    }
  }
});
