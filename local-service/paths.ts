import type { Context, Hono } from 'hono';
import type { ApiResult } from '@/api/client';
import { signedIn } from './access';
import type { SignedInPerson } from './accounts/accounts';
import type { ServiceDatabase } from './database';
import { Refusal, refuse } from './refusals';
import { doOnce } from './repeated';

/** One request, as the rules of a family see it. */
export interface Call {
  /** A part of the path, by the name that it has there. */
  param: (name: string) => string;
  /** Empty when the address has none of that name. */
  query: (name: string) => string;
  header: (name: string) => string | null;
  /** Scheme, host and port under which the phone reached the service. */
  origin: string;
  /** What the phone sent, unchecked. */
  // biome-ignore lint/suspicious/noExplicitAny: each rule checks the fields that it reads.
  body: Record<string, any>;
}

/** A request of anybody: of who is signed in too. */
export interface VisitorCall extends Call {
  visitorId: string | null;
}

/** A request of somebody who is signed in. */
export interface PersonalCall extends Call, SignedInPerson {
  /** The `Idempotency-Key`, for who has to find the work again by it. */
  key: string | null;
}

/**
 * What the app reads in a reply: by the function of `src/api/` that asks for it, or by the type declared there. The
 * service also names the fields that may be missing: one that is misspelt on either side fails the type check.
 */
export type ReplyTo<Source> = Whole<
  Source extends (...input: never[]) => Promise<ApiResult<infer Data>> ? Data : Source
>;

type Whole<Data> = Data extends readonly (infer Item)[]
  ? Whole<Item>[]
  : Data extends object
    ? { [Name in keyof Required<Data>]: Whole<Data[Name]> }
    : Data;

/**
 * A path with what it answers. A refusal that is thrown undoes the work; one that is returned keeps it, such as a wrong
 * PIN that has been counted. A `Response` is for what is no JSON.
 */
type AddPath<Request> = <Source = never>(
  path: string,
  answer: (call: Request) => ReplyTo<Source> | Refusal | Response,
  /** Asked each time, also when a repeated `Idempotency-Key` only gets its first reply again. */
  check?: (call: Request) => Refusal | null,
) => void;

type Method = 'get' | 'post' | 'put' | 'patch' | 'delete';
type Verbs<Request> = Record<Method, AddPath<Request>>;

export interface Paths {
  /** Refuses whoever is not signed in. Work that comes with an `Idempotency-Key` is done once. */
  signedIn: Verbs<PersonalCall>;
  anyone: Verbs<VisitorCall>;
}

type Rule<Request> = (call: Request) => unknown;
type Check<Request> = (call: Request) => Refusal | null;
type Run<Request> = (c: Context, call: Call, rule: Rule<Request>, check?: Check<Request>) => unknown;

/** Where the families add theirs. A path is whole, as it goes over the line: `/network/me/conversations`. */
export function pathsOf(app: Hono, db: ServiceDatabase): Paths {
  function verbs<Request>(run: Run<Request>): Verbs<Request> {
    /** All that a request changes, or nothing of it. */
    const change = db.transaction(run);
    const add =
      (method: Method): AddPath<Request> =>
      (path, rule, check) => {
        const answer = method === 'get' ? run : change;
        app[method](path, async (c) => reply(c, answer(c, await readCall(c), rule, check)));
      };
    return {
      get: add('get'),
      post: add('post'),
      put: add('put'),
      patch: add('patch'),
      delete: add('delete'),
    };
  }
  return {
    anyone: verbs((c, call, rule) => rule({ ...call, visitorId: visitorOf(db, c) })),
    signedIn: verbs((c, call, rule, check) => {
      const person = signedIn(db, c);
      const key = c.req.header('Idempotency-Key') ?? null;
      const personal = { ...call, ...person, key };
      const refused = check?.(personal);
      if (refused) return refused;
      const work = () => rule(personal);
      return key ? doOnce(db, { userId: person.userId, key, path: c.req.path }, work) : work();
    }),
  };
}

function visitorOf(db: ServiceDatabase, c: Context): string | null {
  try {
    return signedIn(db, c).userId;
  } catch {
    return null;
  }
}

async function readCall(c: Context): Promise<Call> {
  return {
    param: (name) => {
      const value = c.req.param(name);
      if (value === undefined) throw new Error(`The path has no ":${name}"`);
      return value;
    },
    query: (name) => c.req.query(name) ?? '',
    header: (name) => c.req.header(name) ?? null,
    origin: new URL(c.req.url).origin,
    body: readBody(await c.req.text()),
  };
}

/** The error of a body that is no JSON quotes it, and a password may be in it: never for the log. */
function readBody(text: string): Call['body'] {
  if (!text) return {};
  try {
    const body = JSON.parse(text);
    if (body && typeof body === 'object') return body;
  } catch {}
  throw refuse(400, 'Demande illisible.');
}

function reply(c: Context, answer: unknown): Response {
  if (answer instanceof Refusal) throw answer;
  if (answer instanceof Response) return answer;
  return c.json(Array.isArray(answer) ? answer : { success: true, ...(answer as object | undefined) });
}
