import type { Context } from 'hono';
import type { ContentfulStatusCode } from 'hono/utils/http-status';

/** What a refusal is called when nothing more exact is said. */
const CODES: Partial<Record<ContentfulStatusCode, string>> = {
  400: 'INVALID',
  401: 'NOT_SIGNED_IN',
  403: 'FORBIDDEN',
  404: 'NOT_FOUND',
  409: 'CONFLICT',
};

/** Says no: what was asked has not been done. */
export class Refusal extends Error {
  constructor(
    readonly status: ContentfulStatusCode,
    message: string,
    readonly details: object,
  ) {
    super(message);
  }
}

/** Words for the user, the `code` that the app goes by, and more fields of the reply's body. */
export const refuse = (
  status: ContentfulStatusCode,
  message: string,
  details: { code?: string } & Record<string, unknown> = {},
): Refusal => new Refusal(status, message, { code: CODES[status] ?? 'REFUSED', ...details });

export function replyToError(error: Error, c: Context): Response {
  if (error instanceof Refusal) return c.json(bodyOf(error.message, error.details), error.status);
  console.error(`[service] ${c.req.method} ${c.req.path}`, error);
  // Without a code: nobody knows what has been done.
  return c.json(bodyOf('Le service a rencontré un problème.'), 500);
}

/** Some of the app's calls read the message in one field, some in the other. */
const bodyOf = (message: string, details: object = {}) => ({
  success: false,
  error: message,
  errorMessage: message,
  ...details,
});
