import { useEffect, useState } from 'react';
import { getUserRoleForBusiness } from '@/services/accounts/businesses';
import type { PermissionCode } from '@/services/accounts/permissionCodes';
import { getMyEffectivePermissions, hasGrantedPermission } from '@/services/accounts/permissions';
import { showAnswer } from './showAnswer';

/**
 * Whether the user may do what the code names in a business. While `loading`, a screen shows its own waiting state;
 * after that `AccessDeniedView` when `allowed` is false.
 */
export function useBusinessPermission(businessId: string, userId: string, code: PermissionCode) {
  const [answer, setAnswer] = useState({ allowed: false, loading: true });
  useEffect(() => {
    const settle = (allowed: boolean) => setAnswer({ allowed, loading: false });
    // Rights that can't be read are not granted.
    return showAnswer(mayDo(businessId, userId, code), settle, () => settle(false));
  }, [businessId, userId, code]);
  return answer;
}

async function mayDo(businessId: string, userId: string, code: PermissionCode): Promise<boolean> {
  const role = await getUserRoleForBusiness(businessId, userId);
  return hasGrantedPermission(await getMyEffectivePermissions(businessId, role), code);
}
