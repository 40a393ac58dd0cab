import { useEffect, useRef } from 'react';

type Show = <Value>(
  answer: Promise<Value>,
  show: (value: Value) => void,
  /** What to do when there is no answer; without it the screen stays as it is. */
  fail?: (failure: unknown) => void,
) => () => void;

/**
 * For what an effect or a press asks once, where a screen keeps the rest of its state itself.
 * Shows an answer when it comes, unless the returned function has been called by then. An effect returns that function:
 * what it asked for is then dropped when the screen is left, or the same is asked about something else.
 */
export const showAnswer: Show = (answer, show, fail = () => {}) => {
  let wanted = true;
  answer.then(
    (value) => {
      if (wanted) show(value);
    },
    (failure) => {
      if (wanted) fail(failure);
    },
  );
  return () => {
    wanted = false;
  };
};

/** `showAnswer` for a search: each question drops the answer to the one before, and so does leaving the screen. */
export function useLatestAnswer(): Show {
  const drop = useRef(() => {});
  useEffect(() => () => drop.current(), []);
  return (...question) => {
    drop.current();
    drop.current = showAnswer(...question);
    return drop.current;
  };
}
