import { useRef } from 'react';
import { loadSession } from '@/api/sessionStorage';
import { getDatabase } from '@/db/connection';
import { deleteNote, readNote, writeNote } from '@/db/notes';
import { useTranslation } from '@/i18n/I18nProvider';
import type { Translate } from '@/i18n/translate';
import { getBusinessById, getUserRoleForBusiness } from '@/services/accounts/businesses';
import { getSignedInUser } from '@/services/accounts/users';
import { type ConfirmRequest, useSorimoConfirm } from '@/ui/confirm';

/** What somebody reads who was removed from a business. */
export const removalNotice = (t: Translate, businessName: unknown): ConfirmRequest & { message: string } => ({
  icon: 'alert-circle-outline',
  title: t('team.ejectedTitle'),
  message: t('team.ejectedBody', {
    businessName: typeof businessName === 'string' && businessName ? businessName : 'ce commerce',
  }),
  confirmLabel: 'OK',
});

/** Holds whose removal from which business has not been read yet. */
const UNREAD = 'unread_removal';

/**
 * For the removal from the business that is open. It closes the shop, and work may be left behind on the phone: who
 * closes the app in place of reading it is told at the next start.
 */
export function useRemovalNotice() {
  const { t } = useTranslation();
  const confirm = useSorimoConfirm();

  const showRemoval = async (userId: string, businessId: string, businessName: unknown): Promise<void> => {
    const db = await getDatabase();
    // A full phone takes no note: then it is said all the same, and the shop closes.
    await writeNote(db, UNREAD, `${userId} ${businessId}`).catch(() => {});
    const notice = removalNotice(t, businessName);
    const message = `${notice.message} ${t('team.ejectedUnsent')}`;
    const isRead = await confirm({ ...notice, message, mustBeRead: true });
    if (isRead) await deleteNote(db, UNREAD).catch(() => {});
  };

  // Who was removed from two shops reads of both: while one notice is open, the dialog answers the next with no.
  const lastNotice = useRef(Promise.resolve());
  const tellRemoval = (...removal: Parameters<typeof showRemoval>): Promise<void> => {
    const isTold = lastNotice.current.then(() => showRemoval(...removal));
    lastNotice.current = isTold.catch(() => {});
    return isTold;
  };

  const tellUnreadRemoval = async (): Promise<void> => {
    const db = await getDatabase();
    const [userId, businessId] = (await readNote(db, UNREAD))?.split(' ') ?? [];
    if (!userId || !businessId) return;
    const session = await loadSession();
    const user = session && (await getSignedInUser(session));
    // Somebody else has the phone now, or the person was taken back.
    if (user?.id !== userId || (await getUserRoleForBusiness(businessId, userId))) {
      return void (await deleteNote(db, UNREAD));
    }
    await tellRemoval(userId, businessId, (await getBusinessById(businessId))?.business_name);
  };

  return { tellRemoval, tellUnreadRemoval };
}
