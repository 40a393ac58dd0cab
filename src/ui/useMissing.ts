import { useState } from 'react';

/** For a grey button that says what is missing when it is pressed: that goes once it is no longer so. */
export function useMissing(isMissing: boolean) {
  const [isAsked, setAsked] = useState(false);
  if (isAsked && !isMissing) setAsked(false);
  return {
    /** For `onMissing`. */
    ask: isMissing ? () => setAsked(true) : undefined,
    isShown: isAsked && isMissing,
  };
}
