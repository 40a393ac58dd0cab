/**
 * What a screen may offer to each membership role. What the server has granted is another question: `hasPermission` of
 * `session.tsx`.
 */
export type RolePermission =
  | 'MAKE_SALE'
  | 'VIEW_CATALOGUE'
  | 'EDIT_CATALOGUE'
  | 'VIEW_FINANCIAL_REPORTS'
  | 'MANAGE_EXPENSES'
  | 'MANAGE_EMPLOYEES'
  | 'EDIT_BUSINESS_SETTINGS'
  | 'USE_RESEAU'
  | 'MANAGE_CLIENTS'
  | 'MANAGE_DELIVERY';

const MANAGER: RolePermission[] = [
  'MAKE_SALE',
  'VIEW_CATALOGUE',
  'EDIT_CATALOGUE',
  'VIEW_FINANCIAL_REPORTS',
  'MANAGE_EXPENSES',
  'USE_RESEAU',
  'MANAGE_CLIENTS',
  'MANAGE_DELIVERY',
];

export const ROLE_PERMISSIONS: Record<string, RolePermission[]> = {
  OWNER: [...MANAGER, 'MANAGE_EMPLOYEES', 'EDIT_BUSINESS_SETTINGS'],
  MANAGER,
  SELLER: ['MAKE_SALE', 'VIEW_CATALOGUE', 'USE_RESEAU', 'MANAGE_CLIENTS'],
  CASHIER: ['MAKE_SALE'],
  ACCOUNTANT: ['VIEW_FINANCIAL_REPORTS', 'MANAGE_EXPENSES'],
  DELIVERY: ['MANAGE_DELIVERY'],
};

/** A membership without a role may see everything, one with an unknown role nothing. */
export function roleAllows(role: string | null | undefined, permission: RolePermission): boolean {
  if (!role) return true;
  return Object.hasOwn(ROLE_PERMISSIONS, role) && ROLE_PERMISSIONS[role]!.includes(permission);
}
