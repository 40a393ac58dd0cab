import type { InteractionMessage } from '@/api/conversations';
import { dayKey, formatDateLong, formatTime, isMoment } from '@/services/dates';
import { isSameData } from '@/services/sameData';

type Messages = readonly InteractionMessage[];

/**
 * What is shown after a reply: each message once, the last copy of it at the first one's place. What has not changed
 * stays the same record, and without any news the same list: then nothing is drawn again.
 */
export function takeNews(shown: Messages | null, received: Messages): Messages {
  const latest = new Map(received.map((message) => [message.id, message]));
  if (!shown) return [...latest.values()];
  const known = new Map(shown.map((message) => [message.id, message]));
  const next = [...latest.values()].map((message) => {
    const old = known.get(message.id);
    return old && isSameData(old, message) ? old : message;
  });
  return next.length === shown.length && next.every((message, at) => message === shown[at]) ? shown : next;
}

/** The list with a message that has just been sent; a poll may have brought it already. */
export const withSent = (shown: Messages | null, sent: InteractionMessage): Messages =>
  shown?.some(({ id }) => id === sent.id) ? shown : [...(shown ?? []), sent];

/** "14:05", or nothing for what is no time. In French whatever the language, as all that stands on messages. */
export const hhmm = (time?: string | null): string => (isMoment(time) ? formatTime(time, 'fr') : '');

const DAY_MS = 86_400_000;

/** The day that stands above a message: on the first one, and wherever a new day begins. */
export function dayAbove(
  { sent_at }: InteractionMessage,
  before: InteractionMessage | undefined,
  now = Date.now(),
): string | null {
  const day = dayKey(sent_at);
  if (!isMoment(sent_at) || (before && dayKey(before.sent_at) === day)) return null;
  if (day === dayKey(now)) return "Aujourd'hui";
  if (day === dayKey(now - DAY_MS)) return 'Hier';
  return formatDateLong(sent_at, 'fr');
}

/** The messages whose text contains what is searched, in the order of the list. Accents count. */
export function findMatches(messages: Messages, query: string): string[] {
  const wanted = query.trim().toLowerCase();
  if (!wanted) return [];
  return messages.filter(({ content }) => content?.toLowerCase().includes(wanted)).map(({ id }) => id);
}

export interface TextPart {
  text: string;
  isMarked: boolean;
}

/** A text cut where the query, as typed, occurs in it. */
export function cutAtOccurrences(text: string, query: string): TextPart[] {
  const [searched, wanted] = [text.toLowerCase(), query.toLowerCase()];
  const parts: TextPart[] = [];
  const add = (from: number, to: number, isMarked: boolean) => {
    if (to > from) parts.push({ text: text.slice(from, to), isMarked });
  };
  let from = 0;
  if (wanted) {
    for (let at = searched.indexOf(wanted); at >= 0; at = searched.indexOf(wanted, from)) {
      add(from, at, false);
      from = at + wanted.length;
      add(at, from, true);
    }
  }
  add(from, text.length, false);
  return parts;
}
