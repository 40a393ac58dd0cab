import { useEffect, useState } from 'react';
import { type Access, getAccess, onAccessNews } from '@/services/accounts/access';
import type { PermissionCode } from '@/services/accounts/permissionCodes';
import { hasGrantedPermission } from '@/services/accounts/permissions';
import { type Session, useSessionOptional } from '@/services/accounts/session';
import { showAnswer } from './showAnswer';

/**
 * Somebody's rights in a business, and its currency. Of the business that is open they are known at once; undefined while
 * those of another are read, null when they can't be.
 */
export function useAccess(businessId: string, userId: string): Access | Session | null | undefined {
  const session = useSessionOptional();
  const isOpen = session?.businessId === businessId && session.userId === userId;
  const whose = `${businessId} ${userId}`;
  const [read, setRead] = useState<{ whose: string; access: Access | null } | null>(null);
  useEffect(() => {
    if (isOpen) return;
    const settle = (access: Access | null) => setRead({ whose, access });
    const drop = showAnswer(getAccess(businessId, userId), settle, () => settle(null));
    const stop = onAccessNews((news) => {
      if (news.businessId === businessId && news.userId === userId) settle(news.access);
    });
    return () => {
      drop();
      stop();
    };
  }, [isOpen, whose, businessId, userId]);
  return isOpen ? session : read?.whose === whose ? read.access : undefined;
}

/**
 * Whether the user may do in a business what the code names, or one of several. While it is `loading`, a screen shows
 * neither what the right protects nor a denial.
 */
export function useBusinessPermission(
  businessId: string,
  userId: string,
  code: PermissionCode | readonly PermissionCode[],
) {
  const access = useAccess(businessId, userId);
  if (access === undefined) return { allowed: false, loading: true };
  const allowed = [code].flat().some((one) => hasGrantedPermission(access, one as PermissionCode));
  return { allowed, loading: false };
}
