import { ReseauIdentityProvider } from '@/services/accounts/reseauIdentity';
import { useSession } from '@/services/accounts/session';
import { MessagerieScreen } from './MessagerieScreen';

/** The conversations as one of the main tabs, which know nothing of network identities. */
export function MessagerieTab() {
  const { userId } = useSession();
  return (
    <ReseauIdentityProvider userId={userId}>
      <MessagerieScreen />
    </ReseauIdentityProvider>
  );
}
