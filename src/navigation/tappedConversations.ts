import { StackActions } from '@react-navigation/native';
import { loadSession } from '@/api/sessionStorage';
import {
  type NotificationData,
  onNotificationTapped,
  takeLaunchNotification,
} from '@/platform/notifications';
import { getSignedInUser } from '@/services/accounts/users';
import { navigationRef } from './navigationRef';
import { whenStarted } from './whenStarted';

/** Opens the conversation that a tapped notification names, also when the tap has started the app. Gives what ends it. */
export function openTappedConversations(): () => void {
  const open = ({ interactionId }: NotificationData) => {
    if (typeof interactionId === 'string' && interactionId)
      navigateToInteraction(interactionId).catch(() => {});
  };
  const end = onNotificationTapped(open);
  takeLaunchNotification().then(
    (data) => data && open(data),
    () => {},
  );
  return end;
}

async function navigateToInteraction(interactionId: string): Promise<void> {
  // The start replaces the whole stack: what is opened before that would be gone.
  const signedIn = await whenStarted();
  if (!signedIn) return;
  const session = await loadSession();
  const user = session && (await getSignedInUser(session));
  if (!user || !session.businessId) return;
  const params = { interactionId, businessId: session.businessId, userId: user.id };
  // On top of any other: an open conversation keeps the text that is half typed in it.
  navigationRef.dispatch(StackActions.push('InteractionDetail', params));
}
