import type { StoredSession } from './sessionStorage';

/** Below this, a reply costs no more than the question whether it has changed. */
const LONG = 2_000;
/** Who keeps asking asks for few things: a conversation's messages, what waits for the user. */
const KEPT = 4;

/** A long reply to a read, and the tag by which the service knows this state of it, if it gives one. */
export interface LongReply {
  path: string;
  token: StoredSession['token'];
  text: string;
  body: unknown;
  tag: string | null;
}

/** The latest first. */
let kept: LongReply[] = [];

/** What a read has brought last time, when it was long and is still the same person's. */
export function findLongReply(path: string, { token }: StoredSession): LongReply | null {
  return kept.find((reply) => reply.path === path && reply.token === token) ?? null;
}

/** Text that is no JSON has broken off on its way, or somebody there has written it: it throws. */
const parseWhole = (text: string): unknown => (text.trim() ? JSON.parse(text) : null);

/**
 * What the reply to a read says, and whether it is the same again as last time. A screen that keeps asking for a long
 * list mostly gets what it has: then it is given the very same records, as to read and store them every few seconds
 * would hold up whoever types meanwhile, on a cheap phone.
 */
export function parseRepeated(
  path: string,
  text: string,
  session: StoredSession,
  tag: string | null,
): { body: unknown; isSame: boolean } {
  const last = findLongReply(path, session);
  const isSame = last?.text === text;
  const body = isSame ? last.body : parseWhole(text);
  kept = kept.filter((reply) => reply !== last && reply.token === session.token).slice(0, KEPT - 1);
  if (text.length > LONG) kept.unshift({ path, token: session.token, text, body, tag });
  return { body, isSame };
}
