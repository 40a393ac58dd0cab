import type { PermissionRole } from '@/api/team';
import type { PermissionCode } from '@/services/accounts/permissionCodes';
import type { TagProps } from '@/ui/tags';

const WIDE_SCOPE_PERMISSIONS: readonly string[] = [
  'CLIENTS_VOIR_TOUS',
  'TRANSACTIONS_VOIR_TOUTES',
  'MESSAGERIE_VOIR_TOUTE',
] satisfies PermissionCode[];

/** Whether its holders see more than their own work. */
export const isWide = (role: PermissionRole): boolean =>
  role.permissions.some((code) => WIDE_SCOPE_PERMISSIONS.includes(code));

export const scopeTone = (wide: boolean): TagProps['tone'] => (wide ? 'amber' : 'green');

/** What somebody is in the business: the position, and the role where it says something else. */
export const describeWork = (position?: string | null, role?: string | null): string =>
  [position, role !== position && role].filter(Boolean).join(' · ');
