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
