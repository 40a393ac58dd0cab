/*
 * Holds the two accounts of the demo with plain passwords: `addDemoShop` hashes them before
 * storing, and its test signs in with them as written.
 */
import type { PermissionCode } from '@/services/accounts/permissionCodes';

export const DEMO_OWNER = {
  firstName: 'Awa',
  lastName: 'Mensah',
  pseudo: 'awa.mensah',
  phoneNumber: '+22890123456',
  password: 'Bonjour1!',
};
/** Who works for the owner, with these rights. */
export const DEMO_SELLER = {
  firstName: 'Kofi',
  lastName: 'Agbeko',
  pseudo: 'kofi.agbeko',
  phoneNumber: '+22891234567',
  password: 'Bonjour1!',
  permissions: ['CLIENTS_VOIR_TOUS', 'STOCK_MOUVEMENTS_FAIRE', 'RESEAU_NAVIGUER'] as PermissionCode[],
};
