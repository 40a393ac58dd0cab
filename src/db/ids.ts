import { randomUUID } from '@/platform/random';

/** A new identifier for a row, the same on this phone, in the queue and on the server. */
export const generateId = (): string => randomUUID();

/** The current time as stored everywhere: UTC text that sorts by time. */
export const nowISO = (): string => new Date().toISOString();
