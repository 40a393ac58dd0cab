import { CONNECTION_FAILED } from '@/api/replies';
import { getPermissionRoles, updatePermissionRole } from '@/api/team';
import { useTranslation } from '@/i18n/I18nProvider';

/** A list of rights with what was ticked and unticked on the way from one state to another. */
export const withTicks = (rights: string[], before: string[], after: string[]): string[] => [
  ...rights.filter((code) => after.includes(code) || !before.includes(code)),
  ...after.filter((code) => !before.includes(code) && !rights.includes(code)),
];

/**
 * Gives a role what was ticked here and takes what was unticked. What somebody else has changed since it was read stays:
 * the role is read again, from the service itself. Returns all that it then holds.
 */
export function useRoleChange(businessId: string) {
  const { t } = useTranslation();
  return async (roleId: string, before: string[], after: string[]): Promise<string[]> => {
    const { data, offline, errorMessage } = await getPermissionRoles(businessId);
    if (!data || offline) throw new Error(errorMessage ?? CONNECTION_FAILED);
    const role = data.roles.find(({ id }) => id === roleId);
    if (!role) throw new Error(t('editEmployeeRole.missing'));
    const permissions = withTicks(role.permissions, before, after);
    const reply = await updatePermissionRole(businessId, roleId, { permissions });
    if (!reply.success) throw new Error(reply.errorMessage ?? t('inviteEmployee.genericError'));
    return permissions;
  };
}
