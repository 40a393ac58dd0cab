import { StackActions } from '@react-navigation/native';
import { useEffect, useEffectEvent, useRef } from 'react';
import { loadSession } from '@/api/sessionStorage';
import type { UserRow } from '@/db/rows';
import { useTranslation } from '@/i18n/I18nProvider';
import {
  getLaunchNotification,
  type NotificationData,
  onNotificationReceived,
  onNotificationTapped,
} from '@/platform/notifications';
import { getBusinessesForUser } from '@/services/accounts/businesses';
import { getCachedBusinessPermissions, handleBusinessAccessRevoked } from '@/services/accounts/permissions';
import { useSessionOptional, useSetSession } from '@/services/accounts/session';
import { getSignedInUser } from '@/services/accounts/users';
import { clearLastPullTime } from '@/sync/lastPull';
import { askMyBusinesses, pullForUser } from '@/sync/pull';
import { useSorimoConfirm } from '@/ui/confirm';
import { navigationRef } from './navigationRef';
import { useOpenBusiness } from './useOpenBusiness';
import { whenStarted } from './whenStarted';

/** Opens the conversation that a tapped notification names, also when the tap has started the app. */
export function openTappedConversations(): void {
  const open = ({ interactionId }: NotificationData) => {
    if (typeof interactionId === 'string' && interactionId)
      navigateToInteraction(interactionId).catch(() => {});
  };
  onNotificationTapped(open);
  getLaunchNotification().then(
    (data) => data && open(data),
    () => {},
  );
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

/** Applies at once what notifications say of the user's access to a business. Draws nothing. */
export function EmployeeAccessListener() {
  const { t } = useTranslation();
  const session = useSessionOptional();
  const setSession = useSetSession();
  const openBusiness = useOpenBusiness();
  const confirm = useSorimoConfirm();

  // The user may have switched to another business while a step was waiting.
  const current = useRef(session);
  useEffect(() => {
    current.current = session;
  }, [session]);

  const handleEjection = async (user: UserRow, businessId: string, businessName: string) => {
    // On a shared phone, it may be someone else who was removed: the one who was signed in before.
    const listed = await askMyBusinesses();
    if (listed?.some(({ id, membership_status }) => id === businessId && membership_status !== 'INACTIVE'))
      return;
    await handleBusinessAccessRevoked(businessId, user.id).catch(() => {});
    if (current.current?.businessId !== businessId) return;
    // The notification can come twice, received and tapped: the notice that is open already leads on.
    const read = await confirm({
      title: t('team.ejectedTitle'),
      message: t('team.ejectedBody', { businessName }),
      confirmLabel: 'OK',
      mustBeRead: true,
    });
    if (!read) return;
    const [next] = await getBusinessesForUser(user.id);
    if (next) await openBusiness(user.id, next);
    else if (navigationRef.isReady()) navigationRef.reset({ index: 0, routes: [{ name: 'Phone' }] });
  };

  const handlePermissionsWidened = async (user: UserRow, businessId: string) => {
    // The records that the user could not see before are older than the last pull.
    await clearLastPullTime(businessId);
    await pullForUser(businessId, user.id);
    const granted = await getCachedBusinessPermissions(businessId);
    if (granted && current.current?.businessId === businessId) setSession({ ...current.current, ...granted });
  };

  const handleNotificationData = useEffectEvent(async (data: NotificationData) => {
    const { type, businessId, businessName } = data;
    if (typeof businessId !== 'string') return;
    const stored = await loadSession();
    const user = stored && (await getSignedInUser(stored));
    if (!user) return;
    if (type === 'EMPLOYEE_REMOVED') {
      await handleEjection(user, businessId, typeof businessName === 'string' ? businessName : 'ce commerce');
    } else if (type === 'PERMISSIONS_UPDATED') {
      await handlePermissionsWidened(user, businessId);
    }
  });

  useEffect(() => {
    const handle = (data: NotificationData) => {
      handleNotificationData(data).catch(() => {});
    };
    const stops = [onNotificationReceived(handle), onNotificationTapped(handle)];
    return () => {
      for (const stop of stops) stop();
    };
  }, []);

  return null;
}
