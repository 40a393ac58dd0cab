import { refuse } from '../refusals';

/** From where each state can be reached. */
export type Moves<State extends string> = Record<State, readonly State[]>;

/** The state that is asked for, if it can follow. Asked for again, it changes nothing: the reply may have been lost. */
export function nextState<State extends string>(earlier: Moves<State>, from: State, wanted: unknown): State {
  if (typeof wanted !== 'string' || !Object.hasOwn(earlier, wanted)) throw refuse(400, 'État inconnu.');
  const to = wanted as State;
  if (to !== from && !earlier[to].includes(from)) throw refuse(409, "Ce n'est plus possible.");
  return to;
}
