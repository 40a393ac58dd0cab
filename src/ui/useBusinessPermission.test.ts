import { renderHook, waitFor } from '@testing-library/react-native';
import type { PermissionCode } from '@/services/accounts/permissionCodes';
import { cacheBusinessPermissions } from '@/services/accounts/permissions';
import { createShop, emptyDatabase } from '../../tests/support/database';
import { useBusinessPermission } from './useBusinessPermission';

test('follows the grants of an employee, and lets an owner do everything', async () => {
  const db = await emptyDatabase();
  const { businessId, userId } = await createShop();
  const permission = (code: PermissionCode) =>
    renderHook((props: { code: PermissionCode }) => useBusinessPermission(businessId, userId, props.code), {
      initialProps: { code },
    });

  const owner = permission('BOUTIQUE_GERER');
  expect(owner.result.current).toEqual({ allowed: false, loading: true });
  await waitFor(() => expect(owner.result.current).toEqual({ allowed: true, loading: false }));

  await db.run(`UPDATE business_users SET role = 'SELLER'`);
  await cacheBusinessPermissions(businessId, userId, { isOwner: false, permissions: ['DEVIS_GERER'] });
  const employee = permission('BOUTIQUE_GERER');
  await waitFor(() => expect(employee.result.current).toEqual({ allowed: false, loading: false }));
  employee.rerender({ code: 'DEVIS_GERER' });
  await waitFor(() => expect(employee.result.current.allowed).toBe(true));
});
