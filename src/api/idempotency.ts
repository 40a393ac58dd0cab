import { randomUUID } from '@/platform/random';

/** A fresh `Idempotency-Key`. Whoever must not ask twice for the same leaves it to `askOnce`. */
export const newIdempotencyKey = (): string => randomUUID();
