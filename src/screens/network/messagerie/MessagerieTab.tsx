import { useIsFocused } from '@react-navigation/native';
import { ReseauIdentityProvider } from '@/services/accounts/reseauIdentity';
import { useSession } from '@/services/accounts/session';
import { MessagerieScreen } from './MessagerieScreen';

/** The conversations as one of the main tabs, which live on while another identity is chosen on the network. */
export function MessagerieTab() {
  const { userId } = useSession();
  return (
    <ReseauIdentityProvider userId={userId} isInView={useIsFocused()}>
      <MessagerieScreen isMainTab />
    </ReseauIdentityProvider>
  );
}
