import { loadToken } from '@/api/sessionStorage';

// A session can end from outside: somebody who has lost a phone chooses a new password on another one. The service says
// so in so many words. Any other 401 leaves the shop open, as it may come from a service that is unwell.

let tell: (() => void) | null = null;

/** Who hears that the session of this phone was ended elsewhere. Returns how to stop. */
export function onSessionEnd(listener: () => void): () => void {
  tell = listener;
  return () => {
    if (tell === listener) tell = null;
  };
}

/** Another sign-in since then is not concerned. */
export async function tellSessionEnd(token: string): Promise<void> {
  if ((await loadToken()) === token) tell?.();
}
