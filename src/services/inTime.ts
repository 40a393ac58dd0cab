/** What the work brings, or `late` when that takes longer than somebody waits for it. The work itself goes on. */
export async function inTime<Outcome>(
  work: Promise<Outcome>,
  longestWaitMs: number,
): Promise<Outcome | 'late'> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const tooLong = new Promise<'late'>((resolve) => {
    timer = setTimeout(resolve, longestWaitMs, 'late');
  });
  try {
    return await Promise.race([work, tooLong]);
  } finally {
    clearTimeout(timer);
  }
}
