import type { Context } from 'hono';
import { HTTPException } from 'hono/http-exception';
import type { ContentfulStatusCode } from 'hono/utils/http-status';

/** What a handler throws to refuse a request: words for the user, and more fields of the reply's body. */
export const refuse = (status: ContentfulStatusCode, message: string, details: object = {}) =>
  new HTTPException(status, { message, cause: details });

/** Sync and the public shop name their message otherwise than everyone else. */
const namesMessageOtherwise = (path: string) => path.startsWith('/sync/') || path.startsWith('/boutique/');

/** The error of a body that is no JSON quotes it, and a password may be in it: never for the log. */
const unreadable = (error: Error): HTTPException | null =>
  error instanceof SyntaxError ? refuse(400, 'Demande illisible.') : null;

export function replyToError(error: Error, c: Context): Response {
  const refusal = error instanceof HTTPException ? error : unreadable(error);
  if (!refusal) console.error(`[service] ${c.req.method} ${c.req.path}`, error);
  const field = namesMessageOtherwise(c.req.path) ? 'errorMessage' : 'error';
  const message = refusal?.message || 'Le service a rencontré un problème.';
  return c.json({ success: false, [field]: message, ...(refusal?.cause as object) }, refusal?.status ?? 500);
}
