const RealDate = Date;

/** Runs the work as if it were another time: services date what they write themselves. */
export async function atTime<T>(time: Date, work: () => Promise<T>): Promise<T> {
  globalThis.Date = new Proxy(RealDate, {
    construct: (target, parts) => Reflect.construct(target, parts.length > 0 ? parts : [time]),
    get: (target, name) => (name === 'now' ? () => time.getTime() : Reflect.get(target, name)),
  });
  try {
    return await work();
  } finally {
    globalThis.Date = RealDate;
  }
}
