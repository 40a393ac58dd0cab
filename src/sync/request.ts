import { API_BASE_URL } from '@/api/config';
import { parseJson, refusalText } from '@/api/replies';
import { readBody } from '@/api/replyBody';
import { ANSWER_TIMEOUT_MS, withTimeLimit } from '@/api/timeLimit';
import { tellSessionEnd } from './endedSession';

/** The push pass recognises a lost connection by the first words. */
export const UNREACHABLE = 'Connexion impossible — réessai automatique plus tard.';

export interface SyncReply {
  status: number;
  /** A 2xx status and `success` in the body: the server did what was asked. */
  accepted: boolean;
  /** The body is a JSON object. Anything else comes from somebody on the way. */
  isReadable: boolean;
  body: Record<string, unknown>;
  /** Why it was not done, in words for the user. */
  refusal: string;
}

/**
 * One request of the sync protocol. It throws when the whole reply could not be received. `read` gives the body's
 * text, and may keep the greater part of it for itself.
 */
export async function requestSync(
  path: string,
  token: string,
  init: RequestInit = {},
  read: (response: Response) => Promise<string> = readBody,
): Promise<SyncReply> {
  const response = await withTimeLimit(ANSWER_TIMEOUT_MS, (signal) =>
    fetch(API_BASE_URL + path, {
      signal,
      ...init,
      headers: { ...init.headers, Authorization: `Bearer ${token}` },
    }),
  );
  const reply = toSyncReply(response, await read(response));
  if (reply.status === 401 && reply.body.sessionEnded === true) await tellSessionEnd(token);
  return reply;
}

/** What a reply's text says, with its status. */
export function toSyncReply({ status, ok }: Pick<Response, 'status' | 'ok'>, text: string): SyncReply {
  const value = parseJson(text);
  // An empty body, or one that is not JSON, says nothing.
  const isReadable = typeof value === 'object' && value !== null && !Array.isArray(value);
  const body = (isReadable ? value : {}) as SyncReply['body'];
  return {
    status,
    accepted: ok && body.success === true,
    isReadable,
    body,
    refusal: refusalText(status, body, 'errorMessage'),
  };
}
