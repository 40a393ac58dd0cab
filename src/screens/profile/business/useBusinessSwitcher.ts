import { useState } from 'react';
import type { BusinessRow } from '@/db/rows';
import { useTranslation } from '@/i18n/I18nProvider';
import { removalNotice } from '@/navigation/removalNotice';
import { useOpenBusiness } from '@/navigation/useOpenBusiness';
import {
  canCreateAnotherBusiness,
  createBusiness,
  getBusinessById,
  getBusinessesForUser,
  getUserRoleForBusiness,
} from '@/services/accounts/businesses';
import { useSorimoConfirm } from '@/ui/confirm';
import { useAfterPull } from '@/ui/useAfterPull';
import { useCachedLoad } from '@/ui/useCachedLoad';
import { useSubmission } from '@/ui/useSubmission';
import { useEnterBusiness } from '../useEnterBusiness';

async function loadBusinesses(userId: string) {
  const [businesses, canCreateMore] = await Promise.all([
    getBusinessesForUser(userId),
    canCreateAnotherBusiness(userId),
  ]);
  return { businesses, canCreateMore };
}

/** The businesses of a user, and the ways into another or a new one. Both end in its main tabs. */
export function useBusinessSwitcher(userId: string) {
  const { t } = useTranslation();
  const confirm = useSorimoConfirm();
  const openBusiness = useOpenBusiness();
  const enterBusiness = useEnterBusiness();
  const { busy, error, submit } = useSubmission();
  const { data, reload } = useCachedLoad(`businesses:${userId}`, () => loadBusinesses(userId));
  useAfterPull(reload);
  const [newName, setNewName] = useState('');

  /** What failed may have changed something all the same. */
  const submitAndCheck = (task: () => Promise<void>) =>
    submit(async () => {
      try {
        await task();
      } catch (failure) {
        await reload();
        throw failure;
      }
    });

  const switchTo = (business: BusinessRow) =>
    submitAndCheck(async () => {
      // The list may be older than the end of the user's access.
      if (!(await getUserRoleForBusiness(business.id, userId))) {
        await confirm(removalNotice(t, business.business_name));
        return reload();
      }
      await enterBusiness(userId, business);
    });

  const create = () =>
    submitAndCheck(async () => {
      const businessName = newName.trim();
      if (!businessName) return;
      const { business } = await createBusiness({ ownerUserId: userId, businessName });
      // It is there now, even if it can't be opened: another press must not make a second one.
      setNewName('');
      await openBusiness(userId, (await getBusinessById(business.id))!);
    });

  return { ...data, busy, error, switchTo, newName, setNewName, create };
}
