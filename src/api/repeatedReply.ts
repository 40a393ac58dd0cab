import { parseJson } from './replies';
import type { StoredSession } from './sessionStorage';

/** To read and store so long a reply every few seconds would hold up whoever types meanwhile, on a cheap phone. */
const LONG = 50_000;

let last: { path: string; token: StoredSession['token']; text: string; body: unknown } | null = null;

/**
 * What the reply to a read says, and whether it is the same again as last time. A screen that keeps asking for a long
 * list mostly gets what it has: then it is given the very same records.
 */
export function parseRepeated(
  path: string,
  text: string,
  { token }: StoredSession,
): { body: unknown; isSame: boolean } {
  if (last?.path === path && last.token === token && last.text === text) {
    return { body: last.body, isSame: true };
  }
  const body = parseJson(text);
  if (text.length > LONG) last = { path, token, text, body };
  return { body, isSame: false };
}
