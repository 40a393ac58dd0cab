import { getDatabase } from '@/db/connection';
import { generateId, nowISO } from '@/db/ids';
import { deleteNote, listNotes, readNote, writeNote } from '@/db/notes';
import type { Tx } from '@/db/statementQueue';
import { isInFront, onFrontChange } from '@/platform/front';
import { randomUUID } from '@/platform/random';
import { deleteItem, readItem } from '@/platform/storage';
import type { ApiResult } from './client';
import { NO_SESSION } from './replies';

// What must happen once: a payment, an order, a message. Before the service is asked, the phone notes what for, with the
// `Idempotency-Key` that goes with it. When the reply is lost, nobody knows whether it has happened. The note outlives
// the screen and a restart: the next press sends the same key, whoever would do it another way sees that it may still
// be on its way, and the next start does what the phone has left undone.

/** What somebody asks the service for. */
export interface Wish<About = unknown, Left = unknown> {
  /** In letters and dashes: `wallet-transfer`. */
  purpose: string;
  /**
   * The record, the person or the conversation that it concerns: each has one such request on its way. To the service a
   * key belongs to who sent it: where people who share a phone may move money for one business, it names them too.
   */
  subject: string;
  /** Under which older versions kept it, when that was another one. */
  oldSubject?: string;
  /** What exactly, when that can change: with anything else in it, it is another request. */
  content?: string;
  /** What the phone has to know of it later. */
  about?: About;
  /**
   * What the phone has to do once it has happened, part by part, such as its books. Closed before that, the app does it at
   * the next start, by `finishWhatIsLeft` in `App.tsx`: another purpose needs a line there.
   */
  left?: Left;
  /** Refusals after which the person only corrects something, such as a PIN. */
  goesOnAfter?: readonly string[];
  /** Half a reply, a success without data, is none: the screen goes on with what it says. */
  needsReply?: boolean;
  /** How long an unanswered attempt counts as the same one: `UNTIL_ANSWERED` for money that could leave twice. */
  lastsMs: number;
  /** Only a step of what the person wants: until that is done and `forget` called, the step gives the same thing again. */
  isStep?: boolean;
}

export interface Asked<About = unknown, Left = unknown>
  extends Pick<Wish<About, Left>, 'purpose' | 'subject' | 'content' | 'about' | 'left'> {
  /** Without it, as older versions wrote it, an hour. */
  lastsMs?: number;
  key: string;
  askedAt: string;
  /** The last attempt. */
  sentAt: string;
  /** On which it was tried and got no answer, the first one first. */
  visits: string[];
  /** Nobody knows; it has happened, but who asked has not heard of it; they have, and only `left` is still to be done. */
  state: 'sent' | 'done' | 'told';
}

/** One stay on a screen: what was asked for before, the person may believe never to have happened. */
export interface Visit {
  id: string;
  isOver: boolean;
}

export const newVisit = (): Visit => ({ id: generateId(), isOver: false });

/** For an effect: whoever has left before the answer came hears of it at the next press. */
export const attend = (visit: Visit) => {
  visit.isOver = false;
  return () => {
    visit.isOver = true;
  };
};

/**
 * `earlier`: when it was first asked for, if that was on an earlier visit. Whether it happened then or only now, the
 * service doesn't say; but it has happened once, and whoever meant a second one has to be told.
 */
export type Answer<Data> = ApiResult<Data> & { earlier?: string };

/** For what follows an answer by itself, and for a sign-in. Whatever else a person asks for leaves its key to `askOnce`. */
export const newIdempotencyKey = (): string => randomUUID();

const NOTE = 'once:';
export const HOUR_MS = 60 * 60_000;
/** For money: whatever is asked next means the same, until the service has answered. */
export const UNTIL_ANSWERED = Number.MAX_SAFE_INTEGER;
/** Whoever has to sign in again is refused before the service looks at what is asked. */
const BEFORE_ANY_WORK = 'NOT_SIGNED_IN';

type Place = Pick<Wish, 'purpose' | 'subject' | 'oldSubject'> & Partial<Pick<Wish, 'lastsMs'>>;

const placeOf = ({ purpose, subject }: Pick<Place, 'purpose' | 'subject'>): string =>
  `${NOTE}${purpose}:${subject}`;
const ageOf = (time: string): number => Date.parse(nowISO()) - Date.parse(time);

/** Whether somebody may still come back to it, taking it for undone. */
export const isRecent = ({ sentAt }: Asked): boolean => ageOf(sentAt) < HOUR_MS;

export const writeAsked = (tx: Tx, asked: Asked) => writeNote(tx, placeOf(asked), JSON.stringify(asked));

async function readAsked(tx: Tx, place: Place): Promise<Asked | null> {
  const note = await readNote(tx, placeOf(place));
  return note && JSON.parse(note);
}

/** The requests of a purpose whose subject begins like this, the oldest first. */
export async function listAsked<About, Left>(purpose: string, subject = ''): Promise<Asked<About, Left>[]> {
  const notes = await listNotes(await getDatabase(), placeOf({ purpose, subject }));
  return notes.map(({ value }) => JSON.parse(value));
}

export const findAsked = async <About, Left>(place: Place): Promise<Asked<About, Left> | null> =>
  ((await readAsked(await getDatabase(), place)) ?? (await findOld(place))) as Asked<About, Left> | null;

/** Whether it was sent and no answer came: it may have happened, or be about to. */
export const isOnItsWay = ({ state, visits }: Asked): boolean => state === 'sent' && visits.length > 0;

/** Whether it may have happened without the person knowing: no answer came, or only after they had left. */
export const isUnheard = (asked: Asked): boolean => isOnItsWay(asked) || asked.state === 'done';

export async function isUnanswered(place: Place): Promise<boolean> {
  const asked = await findAsked(place);
  return asked !== null && isOnItsWay(asked);
}

/** Whether the service has looked at what is asked and said no. */
export const isRefused = ({ errorCode }: ApiResult): boolean =>
  errorCode !== undefined && errorCode !== BEFORE_ANY_WORK;

/**
 * Asks the service for it, with one key from the first press until it has happened or was refused with a code. Without a
 * visit, the result is there to be seen anyway.
 */
export async function askOnce<Data, About, Left>(
  wish: Wish<About, Left>,
  send: (key: string) => Promise<ApiResult<Data>>,
  visit?: Visit,
): Promise<Answer<Data>> {
  const { id } = visit ?? newVisit();
  let noted: Awaited<ReturnType<typeof noteWish>>;
  try {
    noted = await noteWithOldKey(wish, id);
  } catch (error) {
    // On a full phone: what can't be remembered doesn't leave.
    return { success: false, errorMessage: (error as Error).message };
  }
  const { asked, isAnew } = noted;
  const reply = await send(asked.key);
  const { success, data, errorCode = '', errorMessage } = reply;
  const isCorrected = wish.goesOnAfter?.includes(errorCode);
  try {
    if (success && !(wish.needsReply && data == null)) {
      await (visit && !wish.isStep ? markHeard(asked, visit) : markDone(asked, !wish.isStep));
    } else if (isCorrected || errorCode === BEFORE_ANY_WORK || errorMessage === NO_SESSION) {
      // Nothing has come of this attempt, and the key goes on. Of one before that got no answer, nobody knows.
      if (isAnew) await change(asked, (now) => ({ ...now, visits: [] }));
    } else if (isRefused(reply)) await forget(asked);
  } catch (error) {
    // The service has answered all the same; asked again, it says so again.
    console.warn('[once]', error);
  }
  return asked.visits[0] === id ? reply : { ...reply, earlier: asked.askedAt };
}

/** In one turn of the database, so that two presses at once are one request. `isAnew`: none before got no answer. */
const noteWish = async (
  wish: Wish,
  visitId: string,
  old: Asked | null,
): Promise<{ asked: Asked; isAnew: boolean }> =>
  (await getDatabase()).transaction(async (tx) => {
    const { purpose, subject, content, about, left, lastsMs } = wish;
    const noted = await readAsked(tx, wish);
    const known = noted && isOpen(noted) && noted.content === content ? noted : old;
    const visits = known?.visits ?? [];
    const isAnew = visits.length === 0;
    const sentAt = nowISO();
    const asked: Asked = {
      purpose,
      subject,
      content,
      about,
      lastsMs,
      sentAt,
      // What has happened may have been followed up in part.
      left: known && known.state !== 'sent' ? known.left : left,
      key: known?.key ?? newIdempotencyKey(),
      askedAt: known && !isAnew ? known.askedAt : sentAt,
      visits: [...new Set([...visits, visitId])],
      state: known?.state ?? 'sent',
    };
    await writeAsked(tx, asked);
    return { asked, isAnew };
  });

const KEPT_BY_OLDER_VERSIONS = ['withdrawal', 'wallet-transfer', 'change-due', 'process', 'deposit', 'order'];

const oldPlaceOf = ({ purpose, subject, oldSubject = subject }: Place): string | null =>
  KEPT_BY_OLDER_VERSIONS.includes(purpose) ? `sorimo_payment_${purpose}_${oldSubject}` : null;

/** Older versions kept the keys of what moves money in the secure storage: one without an answer still counts. */
async function findOld(place: Place): Promise<Asked | null> {
  const oldPlace = oldPlaceOf(place);
  const stored = oldPlace && (await readItem(oldPlace));
  if (!stored) return null;
  // An even older one kept the key alone.
  const [key = '', madeAt = Date.now()] = stored.split(' ');
  const askedAt = new Date(Number(madeAt)).toISOString();
  const { purpose, subject, lastsMs } = place;
  const old: Asked = {
    purpose,
    subject,
    lastsMs,
    key,
    askedAt,
    sentAt: askedAt,
    visits: ['older version'],
    state: 'sent',
  };
  return isOpen(old) ? old : null;
}

async function noteWithOldKey(wish: Wish, visitId: string): ReturnType<typeof noteWish> {
  const old = await findOld(wish);
  const noted = await noteWish(wish, visitId, old);
  if (old) await deleteItem(oldPlaceOf(wish)!);
  return noted;
}

/** Whether the same asked again counts as the same request. */
const isOpen = ({ state, askedAt, lastsMs = HOUR_MS }: Asked): boolean => {
  const isAnswered = state === 'done' && lastsMs === UNTIL_ANSWERED;
  return state !== 'told' && ageOf(askedAt) < (isAnswered ? HOUR_MS : lastsMs);
};

/** Notes that it has happened: for the next press when nobody was there to hear it, and while something is left to do. */
export const markDone = (asked: Place & { key?: string }, isTold: boolean): Promise<void> =>
  change(asked, (now) => ({ ...now, state: isTold || now.state === 'told' ? 'told' : 'done' }));

/**
 * The same where the screen of that visit says so. Behind another app nobody reads it, and Android may end this one there:
 * they have heard of it once they are back.
 */
export async function markHeard(asked: Place & { key?: string }, visit: Visit): Promise<void> {
  const isShown = !visit.isOver;
  const isRead = isShown && isInFront();
  await markDone(asked, isRead);
  if (!isShown || isRead) return;
  const read = () => void markDone(asked, true).catch((error) => console.warn('[once]', error));
  if (isInFront()) return read();
  const stop = onFrontChange((isBack) => {
    if (!isBack) return;
    stop();
    read();
  });
}

/** By its `key`, or whatever is noted there without one. */
export const forget = (asked: Place & { key?: string }): Promise<void> => change(asked, () => null);

/** For the start: drops what nobody can come back to any more. */
export async function forgetOld(): Promise<void> {
  for (const { value } of await listNotes(await getDatabase(), NOTE)) {
    const asked: Asked = JSON.parse(value);
    if (!isOpen(asked) && !hasLeft(asked)) await forget(asked);
  }
}

/** A late answer, to an attempt whose screen was left, leaves alone what was begun since. */
const change = async (asked: Place & { key?: string }, next: (now: Asked) => Asked | null): Promise<void> =>
  (await getDatabase()).transaction(async (tx) => {
    const now = await readAsked(tx, asked);
    if (!now || (asked.key && now.key !== asked.key)) return;
    const changed = next(now);
    if (changed && (changed.state !== 'told' || hasLeft(changed))) {
      await writeAsked(tx, changed);
    } else await deleteNote(tx, placeOf(asked));
  });

const hasLeft = ({ left }: Asked): boolean => Object.values(left ?? {}).some((what) => what != null);

/** How each part of what is left is done. One that fails, or says that it isn't done, waits for the next start. */
type Doers<Left> = { [Part in keyof Left]?: (what: NonNullable<Left[Part]>) => Promise<unknown> };

/** Notes what the phone has to do about something that has happened. */
export async function noteLeft<Left extends object>(place: Place, left: Left): Promise<void> {
  const now = nowISO();
  const asked: Asked = { ...place, left, key: '', askedAt: now, sentAt: now, visits: [], state: 'told' };
  await writeAsked(await getDatabase(), asked);
}

/** Does these parts of what is left, once it has happened, and strikes off each. Never throws. */
export async function finishLeft<Left extends object>(place: Place, doers: Doers<Left>): Promise<void> {
  for (const part of Object.keys(doers) as (keyof Left)[]) {
    try {
      const asked = await findAsked<unknown, Left>(place);
      const what = asked?.left?.[part];
      const act = doers[part];
      if (!asked || asked.state === 'sent' || what == null || !act) continue;
      if ((await act(what)) === false) continue;
      await change(asked, (now) => ({ ...now, left: { ...(now.left as Left), [part]: undefined } }));
    } catch (error) {
      console.warn('[once] not yet done', part, error);
    }
  }
}
