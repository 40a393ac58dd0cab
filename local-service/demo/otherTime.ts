const RealDate = Date;

/** Runs the work as if it were another time: services date what they write themselves. */
export async function atTime<T>(time: Date, work: () => Promise<T>): Promise<T> {
  moveClock(time);
  try {
    return await work();
  } finally {
    globalThis.Date = RealDate;
  }
}

/** The same for work that waits for nothing. */
export function atMoment<T>(time: Date, work: () => T): T {
  moveClock(time);
  try {
    return work();
  } finally {
    globalThis.Date = RealDate;
  }
}

function moveClock(time: Date): void {
  globalThis.Date = new Proxy(RealDate, {
    construct: (target, parts) => Reflect.construct(target, parts.length > 0 ? parts : [time]),
    get: (target, name) => (name === 'now' ? () => time.getTime() : Reflect.get(target, name)),
  });
}
