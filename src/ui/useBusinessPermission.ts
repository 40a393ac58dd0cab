import { useEffect, useState } from 'react';
import { getAccess, onAccessNews } from '@/services/accounts/access';
import type { PermissionCode } from '@/services/accounts/permissionCodes';
import { type EffectivePermissions, hasGrantedPermission } from '@/services/accounts/permissions';
import { useSessionOptional } from '@/services/accounts/session';
import { showAnswer } from './showAnswer';

/**
 * Whether the user may do in a business what the code names, or one of several. Of the business that is open this is
 * known at once; while another is `loading`, a screen shows neither what the right protects nor a denial.
 */
export function useBusinessPermission(
  businessId: string,
  userId: string,
  code: PermissionCode | readonly PermissionCode[],
) {
  const session = useSessionOptional();
  const isOpen = session?.businessId === businessId && session.userId === userId;
  const whose = `${businessId} ${userId}`;
  const [read, setRead] = useState<{ whose: string; rights: EffectivePermissions | null } | null>(null);
  useEffect(() => {
    if (isOpen) return;
    const settle = (rights: EffectivePermissions | null) => setRead({ whose, rights });
    // Rights that can't be read are not granted.
    const drop = showAnswer(getAccess(businessId, userId), settle, () => settle(null));
    const stop = onAccessNews((news) => {
      if (news.businessId === businessId && news.userId === userId) settle(news.access);
    });
    return () => {
      drop();
      stop();
    };
  }, [isOpen, whose, businessId, userId]);
  const rights = isOpen ? session : read?.whose === whose ? read.rights : undefined;
  if (rights === undefined) return { allowed: false, loading: true };
  const allowed = [code].flat().some((one) => hasGrantedPermission(rights, one as PermissionCode));
  return { allowed, loading: false };
}
