import { clearStoredSession } from '@/api/sessionStorage';
import { useClearSession } from '@/services/accounts/session';
import { navigationRef } from './navigationRef';

/** Signs out and leads to the phone screen. The records stay on the phone. */
export function useSignOut(): () => Promise<void> {
  const clearSession = useClearSession();
  return async () => {
    await clearStoredSession();
    // First the screens go, which can't be drawn without a session, then the session.
    navigationRef.reset({ index: 0, routes: [{ name: 'Phone' }] });
    clearSession();
  };
}
