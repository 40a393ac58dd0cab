import type { TextKey } from '@/i18n/texts';

export function greetingAt(hour: number): TextKey {
  if (hour >= 18 || hour < 5) return 'accueil.greetingEvening';
  return hour < 12 ? 'accueil.greetingMorning' : 'accueil.greetingAfternoon';
}

export interface TitleParts {
  title: string;
  /** The last word. */
  accent?: string;
  /** From the first emoji on. */
  suffix?: string;
}

/** Cuts a title such as "Bonne vente 🙏🏿" into what the page title draws in different ways. */
export function splitTitle(text: string): TitleParts {
  const [, head = text, suffix] = text.match(/^(.*?)(\p{Extended_Pictographic}.*)$/u) ?? [];
  const words = head.trim();
  const lastSpace = words.lastIndexOf(' ');
  return lastSpace > 0
    ? { title: words.slice(0, lastSpace + 1), accent: words.slice(lastSpace + 1), suffix }
    : { title: words, suffix };
}
