/*
 * Follows the hook for an owner and for a hired seller of the same shop. Grants are stored inside
 * `followAccess`, so a hook that is already mounted hears of them; the seller's hook is asked for
 * a second code and then loses its only grant.
 */
import { act, renderHook, waitFor } from '@testing-library/react-native';
import { followAccess } from '@/services/accounts/access';
import type { PermissionCode } from '@/services/accounts/permissionCodes';
import { cacheBusinessPermissions } from '@/services/accounts/permissions';
import { createShop, emptyDatabase, hire } from '../../tests/support/database';
import { useBusinessPermission } from './useBusinessPermission';

test('follows the grants of an employee while they change, and lets an owner do everything', async () => {
  await emptyDatabase();
  const { businessId, userId } = await createShop();
  const sellerId = await hire({ businessId, userId }, '+22890112244');
  const grant = (permissions: string[]) =>
    act(() =>
      followAccess(businessId, sellerId, () =>
        cacheBusinessPermissions(businessId, sellerId, { isOwner: false, permissions }),
      ),
    );
  const permission = (person: string, code: PermissionCode) =>
    renderHook((props: { code: PermissionCode }) => useBusinessPermission(businessId, person, props.code), {
      initialProps: { code },
    });

  const owner = permission(userId, 'BOUTIQUE_GERER');
  // Access is still undefined on the first render, which counts as loading and not as a denial.
  expect(owner.result.current).toEqual({ allowed: false, loading: true });
  await waitFor(() => expect(owner.result.current).toEqual({ allowed: true, loading: false }));

  await grant(['DEVIS_GERER']);
  const employee = permission(sellerId, 'BOUTIQUE_GERER');
  await waitFor(() => expect(employee.result.current).toEqual({ allowed: false, loading: false }));
  // Only the code changes, not the person or the business, so the rights already read answer
  // without another loading phase.
  employee.rerender({ code: 'DEVIS_GERER' });
  expect(employee.result.current.allowed).toBe(true);
  await grant([]);
  expect(employee.result.current).toEqual({ allowed: false, loading: false });
});
