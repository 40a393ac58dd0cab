import type { Translate } from '@/i18n/translate';

const labels = {
  MANAGER: 'cv.roleManager',
  SELLER: 'cv.roleSeller',
  CASHIER: 'cv.roleCashier',
  ACCOUNTANT: 'cv.roleAccountant',
} as const;

/** What a person is in a business; a code that is not known here stands for itself. */
export const roleLabel = (role: string, t: Translate): string =>
  Object.hasOwn(labels, role) ? t(labels[role as keyof typeof labels]) : role;
