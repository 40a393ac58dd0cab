import type { Context } from 'hono';
import { HTTPException } from 'hono/http-exception';
import type { ContentfulStatusCode } from 'hono/utils/http-status';

/** What a handler throws to refuse a request: words for the user, and more fields of the reply's body. */
export const refuse = (status: ContentfulStatusCode, message: string, details: object = {}) =>
  new HTTPException(status, { message, cause: details });

/** Sync and the public shop name their message otherwise than everyone else. */
const namesMessageOtherwise = (path: string) => path.startsWith('/sync/') || path.startsWith('/boutique/');

export function replyToError(error: Error, c: Context): Response {
  const refusal = error instanceof HTTPException ? error : null;
  if (!refusal) console.error(`[service] ${c.req.method} ${c.req.path}`, error);
  const field = namesMessageOtherwise(c.req.path) ? 'errorMessage' : 'error';
  const message = refusal?.message || 'Le service a rencontré un problème.';
  return c.json({ success: false, [field]: message, ...(refusal?.cause as object) }, refusal?.status ?? 500);
}
