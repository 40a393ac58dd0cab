let aheadMs = 0;

/** The service's time when it receives or sends records. */
export const serviceTime = (): string => new Date(Date.now() + aheadMs).toISOString();

/** For tests: a service whose clock is wrong until somebody sets it right. */
export function setServiceClock(ahead: number): void {
  aheadMs = ahead;
}
