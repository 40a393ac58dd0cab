/** From here on a body carries a picture or a document. */
export const LARGE_BODY = 100_000;
/** It takes minutes on a slow line: each 10,000 characters more get a second more. */
const EXTRA_MS_PER_CHARACTER = 0.1;

/** For large replies: only the wait for their beginning is limited, as the whole may take long to arrive. */
export const ANSWER_TIMEOUT_MS = 120_000;

/** How long a request may take whose body is this long. */
export const timeToSend = (milliseconds: number, body = ''): number =>
  milliseconds + Math.max(0, body.length - LARGE_BODY) * EXTRA_MS_PER_CHARACTER;

/** Ends a request that takes too long: the phone itself would wait on a dead line for ever. */
export async function withTimeLimit<Result>(
  milliseconds: number,
  request: (signal: AbortSignal) => Promise<Result>,
): Promise<Result> {
  const limit = new AbortController();
  const timer = setTimeout(() => limit.abort(), milliseconds);
  try {
    return await request(limit.signal);
  } finally {
    clearTimeout(timer);
  }
}
