import { randomUUID } from '@/platform/random';
import { deleteItem, readItem, writeItem } from '@/platform/storage';
import type { ApiResult } from './client';

export interface Payment {
  /** What is paid, in letters and dashes: `change-due`. */
  purpose: string;
  /** The id of the record that it is paid for, or from. */
  subject: string;
  /** Refusals after which the person only corrects something, such as a PIN. */
  goesOnAfter?: readonly string[];
  /** For what is often meant again, such as an order: how long an unanswered attempt counts as the same one. */
  lastsMs?: number;
}

/** A fresh `Idempotency-Key`. */
export const newIdempotencyKey = (): string => randomUUID();

/** Whoever has to sign in again is refused before the server looks at what is asked. */
const BEFORE_ANY_WORK = 'NOT_SIGNED_IN';

interface KeptKey {
  key: string;
  madeAt: number;
}

/** The keys in use, so that two presses at once don't make two. */
const keys = new Map<string, Promise<KeptKey | null>>();

const placeOf = ({ purpose, subject }: Payment): string => `sorimo_payment_${purpose}_${subject}`;

/** Whether a payment was begun and the server has not answered it: the money may have moved. */
export const isUnanswered = async (payment: Payment): Promise<boolean> =>
  (await readItem(placeOf(payment))) !== null;

/**
 * Sends a request that moves money, with one `Idempotency-Key` from the first press until the server has answered: a
 * lost reply, half a reply, a closed screen or a restart are no answer, and the next attempt is the same payment to
 * the server. A success with data ends it, and so does a refusal with a code.
 */
export async function payOnce<Data>(
  payment: Payment,
  send: (key: string) => Promise<ApiResult<Data>>,
): Promise<ApiResult<Data>> {
  const place = placeOf(payment);
  const key = await keyAt(place, payment.lastsMs);
  const result = await send(key);
  if (hasData(result) || isRefused(result, payment.goesOnAfter)) await forgetKey(place, key);
  return result;
}

const hasData = ({ success, data }: ApiResult): boolean => success && data != null;

const isRefused = ({ errorCode }: ApiResult, goesOnAfter: readonly string[] = []): boolean =>
  errorCode !== undefined && ![BEFORE_ANY_WORK, ...goesOnAfter].includes(errorCode);

/**
 * What a screen asks the service to do once, such as posting a message, however often a reply is lost. Each `thing`, a
 * conversation for example, keeps its `Idempotency-Key` from the first press until the service accepts it or refuses it
 * with a code. It lives as long as the screen: `useState(newIntentions)`.
 */
export const newIntentions = () => keepKeys(({ success }) => success);

/** The same for what goes on with the reply: half a reply, a success without data, is none. */
export const newIntentionsWithReply = () => keepKeys(hasData);

function keepKeys(isAnswered: (result: ApiResult) => boolean) {
  const known = new Map<string, string>();
  return {
    attempt: async <Data>(
      thing: string,
      send: (key: string) => Promise<ApiResult<Data>>,
    ): Promise<ApiResult<Data>> => {
      const key = known.get(thing) ?? newIdempotencyKey();
      known.set(thing, key);
      const result = await send(key);
      if ((isAnswered(result) || isRefused(result)) && known.get(thing) === key) known.delete(thing);
      return result;
    },
    /** To be called at each change of what is to be done: "Oui" typed anew is another message. */
    startAnew: () => known.clear(),
  };
}

function keyAt(place: string, lastsMs = Number.POSITIVE_INFINITY): Promise<string> {
  const kept = (keys.get(place) ?? readKey(place)).then((known) =>
    known && Date.now() - known.madeAt < lastsMs ? known : makeKey(place),
  );
  keys.set(place, kept);
  // Without its key on the phone nothing is sent; the next press tries again.
  kept.catch(() => keys.delete(place));
  return kept.then(({ key }) => key);
}

async function readKey(place: string): Promise<KeptKey | null> {
  const stored = await readItem(place);
  if (!stored) return null;
  // An older version of the app kept the key alone.
  const [key, madeAt = Date.now()] = stored.split(' ') as [string, string?];
  return { key, madeAt: Number(madeAt) };
}

async function makeKey(place: string): Promise<KeptKey> {
  const made = { key: newIdempotencyKey(), madeAt: Date.now() };
  await writeItem(place, `${made.key} ${made.madeAt}`);
  return made;
}

/**
 * When the storage fails, the next press sends the same key and gets the same reply. A late answer, to an attempt whose
 * screen was left, leaves the key of the payment alone that was begun since.
 */
async function forgetKey(place: string, key: string): Promise<void> {
  if ((await keys.get(place))?.key !== key) return;
  await deleteItem(place);
  keys.delete(place);
}
