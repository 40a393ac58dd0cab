import { useEffect, useEffectEvent, useRef } from 'react';
import { loadSession } from '@/api/sessionStorage';
import type { UserRow } from '@/db/rows';
import {
  type NotificationData,
  onNotificationReceived,
  onNotificationTapped,
} from '@/platform/notifications';
import { type AccessNews, followAccess, isOver, onAccessNews } from '@/services/accounts/access';
import { findBusinessToOpen, getBusinessById } from '@/services/accounts/businesses';
import { handleBusinessAccessRevoked } from '@/services/accounts/permissions';
import { type Session, useSessionOptional } from '@/services/accounts/session';
import { getSignedInUser } from '@/services/accounts/users';
import { clearLastPullTime } from '@/sync/lastPull';
import { askMyBusinesses, bringOpenedUpToDate } from '@/sync/myBusinesses';
import { pullForUser } from '@/sync/pull';
import { navigationRef } from './navigationRef';
import { useRemovalNotice } from './removalNotice';
import { useOpenBusiness } from './useOpenBusiness';
import { whenStarted } from './whenStarted';

/**
 * Follows what becomes of the user's access, as a pull finds it or a notification says it: a phone may refuse
 * notifications, or miss one. Draws nothing.
 */
export function EmployeeAccessListener() {
  const session = useSessionOptional();
  const openBusiness = useOpenBusiness();
  const { tellRemoval, tellUnreadRemoval } = useRemovalNotice();

  // The user may have switched to another business while a step was waiting.
  const current = useRef(session);
  useEffect(() => {
    current.current = session;
  }, [session]);

  /** The session of which the end was told: pull and notification may both know of it. */
  const told = useRef<Session | null>(null);
  const tellEnd = async (userId: string, businessId: string, businessName: unknown) => {
    const open = current.current;
    if (open?.businessId !== businessId || open.userId !== userId || open === told.current) return;
    told.current = open;
    await tellRemoval(userId, businessId, businessName);
    // Meanwhile the access was given back, or the session has ended: then no business may open.
    if (current.current !== open) return;
    const next = await findBusinessToOpen(userId);
    if (next) {
      await openBusiness(userId, next);
      await bringOpenedUpToDate(next, userId);
    } else if (navigationRef.isReady()) {
      navigationRef.reset({ index: 0, routes: [{ name: 'Phone' }] });
    }
  };

  const handleEjection = async (user: UserRow, businessId: string, businessName: unknown) => {
    // On a shared phone, it may be someone else who was removed: the one who was signed in before.
    const listed = await askMyBusinesses();
    if (listed?.some(({ id, membership_status }) => id === businessId && membership_status !== 'INACTIVE'))
      return;
    const end = () => handleBusinessAccessRevoked(businessId, user.id);
    const hasEnded = await followAccess(businessId, user.id, end).catch(() => true);
    if (hasEnded) await tellEnd(user.id, businessId, businessName);
  };

  const handlePermissionsWidened = async (user: UserRow, businessId: string) => {
    // The records that the user could not see before are older than the last pull.
    await clearLastPullTime(businessId);
    await pullForUser(businessId, user.id);
  };

  const handleNotificationData = useEffectEvent(async (data: NotificationData) => {
    const { type, businessId, businessName } = data;
    if (typeof businessId !== 'string') return;
    const stored = await loadSession();
    const user = stored && (await getSignedInUser(stored));
    if (!user) return;
    if (type === 'EMPLOYEE_REMOVED') {
      await handleEjection(user, businessId, businessName);
    } else if (type === 'PERMISSIONS_UPDATED') {
      await handlePermissionsWidened(user, businessId);
    }
  });

  const handleNews = useEffectEvent(async ({ businessId, userId, access }: AccessNews) => {
    // The session follows changed rights by itself.
    if (!isOver(access)) return;
    await tellEnd(userId, businessId, (await getBusinessById(businessId))?.business_name);
  });

  const tellUnread = useEffectEvent(tellUnreadRemoval);

  useEffect(() => {
    // The start knows the person's language, and may find out that they were taken back.
    whenStarted()
      .then(tellUnread)
      .catch(() => {});
    const handle = (data: NotificationData) => {
      handleNotificationData(data).catch(() => {});
    };
    const stops = [
      onNotificationReceived(handle),
      onNotificationTapped(handle),
      onAccessNews((news) => {
        handleNews(news).catch(() => {});
      }),
    ];
    return () => {
      for (const stop of stops) stop();
    };
  }, []);

  return null;
}
