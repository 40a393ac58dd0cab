import { type RolePermission, roleAllows } from './rolePermissions';

test.each<[string | null, RolePermission, boolean]>([
  [null, 'MANAGE_EMPLOYEES', true],
  ['', 'MANAGE_EMPLOYEES', true],
  ['OWNER', 'MANAGE_EMPLOYEES', true],
  ['owner', 'MAKE_SALE', false],
  ['constructor', 'MAKE_SALE', false],
  ['MANAGER', 'MANAGE_EMPLOYEES', false],
  ['MANAGER', 'MANAGE_DELIVERY', true],
  ['SELLER', 'MANAGE_CLIENTS', true],
  ['SELLER', 'EDIT_CATALOGUE', false],
  ['CASHIER', 'VIEW_CATALOGUE', false],
  ['ACCOUNTANT', 'VIEW_FINANCIAL_REPORTS', true],
  ['ACCOUNTANT', 'MAKE_SALE', false],
  ['DELIVERY', 'MANAGE_DELIVERY', true],
])('role %p and %s: %p', (role, permission, allowed) => {
  expect(roleAllows(role, permission)).toBe(allowed);
});
