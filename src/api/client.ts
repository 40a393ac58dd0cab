import { API_BASE_URL } from './config';
import { loadRead, renewRead, saveReply } from './offlineCache';
import { findLongReply, type LongReply, parseRepeated } from './repeatedReply';
import {
  CONNECTION_FAILED,
  fieldOf,
  hasAll,
  isDecision,
  type Needs,
  NO_SESSION,
  parseJson,
  refusalText,
} from './replies';
import { ForeignPage, readBody } from './replyBody';
import { loadSession, type StoredSession } from './sessionStorage';
import { timeToSend } from './timeLimit';

const TIMEOUT_MS = 30_000;

/** What every call of the service ends in; a call never throws for a refusal or a lost connection. */
export interface ApiResult<Data = unknown> {
  success: boolean;
  /** The reply's body: null when it had none. */
  data?: Data | null;
  /** Why it failed, in words for the user. */
  errorMessage?: string;
  /** The HTTP status of a refusal. */
  status?: number;
  /** The server's machine-readable reason: what was asked has not been done. */
  errorCode?: string;
  /** The whole body of the refusal. */
  errorData?: unknown;
  /** Set when the line is dead and `data` is the copy stored at `cachedAt`. */
  offline?: true;
  cachedAt?: string;
}

interface ApiRequest<Data> {
  method: 'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE';
  body?: object;
  key?: string;
  /** A read without one of these has failed, as when the line is dead: a service that is unwell answers "{}". */
  needs?: Needs<Data>;
}

/** Asks the service, as the signed-in user, at its paths that begin with `root`. */
const verbsAt = (root: string) => ({
  read: <Data>(path: string, needs?: Needs<Data>): Promise<ApiResult<Data>> =>
    ask(root + path, { method: 'GET', needs }),
  /** `key`: that of `askOnce`. Sent again with the same one, it happens once. */
  post: <Data>(path: string, body?: object, key?: string): Promise<ApiResult<Data>> =>
    ask(root + path, { method: 'POST', body, key }),
  patch: <Data>(path: string, body: object): Promise<ApiResult<Data>> =>
    ask(root + path, { method: 'PATCH', body }),
  put: <Data>(path: string, body: object): Promise<ApiResult<Data>> =>
    ask(root + path, { method: 'PUT', body }),
  remove: <Data>(path: string): Promise<ApiResult<Data>> => ask(root + path, { method: 'DELETE' }),
});

export const { read, post, patch, put, remove } = verbsAt('');

export const NETWORK = '/network';
/** The same in the network's part of the service. */
export const network = verbsAt(NETWORK);

/** When the line is dead, a read falls back on the last known reply. */
async function ask<Data>(path: string, request: ApiRequest<Data>): Promise<ApiResult<Data>> {
  const session = await loadSession();
  if (!session?.token) return { success: false, errorMessage: NO_SESSION };
  const timeout = new AbortController();
  const body = request.body && JSON.stringify(request.body);
  const timer = setTimeout(() => timeout.abort(), timeToSend(TIMEOUT_MS, body));
  const known = request.method === 'GET' ? findLongReply(path, session) : null;
  try {
    const response = await fetch(API_BASE_URL + path, {
      method: request.method,
      headers: {
        'Content-Type': 'application/json',
        Authorization: `Bearer ${session.token}`,
        ...(known?.tag && { 'If-None-Match': known.tag }),
        ...(request.key && { 'Idempotency-Key': request.key }),
      },
      body,
      signal: timeout.signal,
    });
    return (await readReply(response, { path, known, session, ...request })) as ApiResult<Data>;
  } catch {
    const copy = request.method === 'GET' ? await loadRead(path) : null;
    if (copy && hasAll(copy.data, request.needs)) {
      return { success: true, data: copy.data as Data, offline: true, cachedAt: copy.cachedAt };
    }
    return {
      success: false,
      errorMessage: timeout.signal.aborted
        ? 'La requete a pris trop de temps. Verifiez votre connexion et reessayez.'
        : CONNECTION_FAILED,
    };
  } finally {
    clearTimeout(timer);
  }
}

interface Question<Data> extends ApiRequest<Data> {
  path: string;
  session: StoredSession;
  /** What it brought last time. */
  known: LongReply | null;
}

async function readReply<Data>(response: Response, question: Question<Data>): Promise<ApiResult> {
  const { path, method, session, known } = question;
  const text = await readBody(response).catch((error) => {
    // Half a reply to a read is none; for anything else the service's status already says that the work is done.
    if (error instanceof ForeignPage || (method === 'GET' && response.ok)) throw error;
    return '';
  });
  if (response.status === 304 && known) return takeRead({ ...known, isSame: true }, question);
  if (!response.ok) {
    const body = parseJson(text);
    const code = fieldOf(body, 'code');
    return {
      success: false,
      status: response.status,
      errorMessage: refusalText(response.status, body),
      ...(typeof code === 'string' && isDecision(response.status) ? { errorCode: code } : {}),
      errorData: body,
    };
  }
  if (method !== 'GET') return { success: true, data: parseJson(text) };
  const tag = response.headers.get('ETag');
  return takeRead({ ...parseRepeated(path, text, session, tag), text }, question);
}

/** Gives on what a read has brought, and stores it for a dead line. */
async function takeRead<Data>(
  { body, text, isSame }: Pick<LongReply, 'body' | 'text'> & { isSame: boolean },
  { path, needs, session }: Question<Data>,
): Promise<ApiResult> {
  if (!hasAll(body, needs)) throw new Error(`${path}: half a reply`);
  // As it came: writing a long reply anew would hold up a cheap phone.
  const json = body === null ? 'null' : text;
  if (!(isSame && (await renewRead(path, session)))) await saveReply(path, json, session);
  return { success: true, data: body };
}
