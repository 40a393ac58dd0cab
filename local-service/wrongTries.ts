import { type Refusal, refuse } from './refusals';

const WAIT_MS = 15 * 60_000;

/**
 * Refuses what is wrong, and for a while whatever comes after too many of it. In memory: what a refusal undoes leaves
 * the tries counted.
 */
export function limitTries(limit: number): (what: string, isRight: boolean, otherwise: Refusal) => void {
  /** The oldest first. */
  const wrongTries = new Map<string, { count: number; endsAt: number }>();
  return (what, isRight, otherwise) => {
    for (const [known, { endsAt }] of wrongTries) {
      if (endsAt > Date.now()) break;
      wrongTries.delete(known);
    }
    const before = wrongTries.get(what)?.count ?? 0;
    if (before === limit) throw tooMany();
    wrongTries.delete(what);
    if (isRight) return;
    wrongTries.set(what, { count: before + 1, endsAt: Date.now() + WAIT_MS });
    throw before + 1 === limit ? tooMany() : otherwise;
  };
}

const tooMany = () =>
  refuse(403, 'Trop de tentatives. Réessayez dans 15 minutes.', { code: 'TOO_MANY_TRIES' });
