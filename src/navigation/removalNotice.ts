import type { Translate } from '@/i18n/translate';
import type { ConfirmRequest } from '@/ui/confirm';

/** What somebody reads who was removed from a business. */
export const removalNotice = (t: Translate, businessName: unknown): ConfirmRequest & { message: string } => ({
  icon: 'alert-circle-outline',
  title: t('team.ejectedTitle'),
  message: t('team.ejectedBody', {
    businessName: typeof businessName === 'string' && businessName ? businessName : 'ce commerce',
  }),
  confirmLabel: 'OK',
});
