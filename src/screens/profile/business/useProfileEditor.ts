/*
 * Keeps two drafts of a business: the one it was opened with, which never changes, and the one
 * being typed. Their difference decides both whether there is something to save and what is
 * written. A save writes the changes, renews the session, calls onSaved and lets the reload run on
 * by itself, so that a failing reload doesn't turn a finished save into an error.
 */
import { useState } from 'react';
import type { BusinessRow } from '@/db/rows';
import { useParams } from '@/navigation/useNavigation';
import { getAccess, isOver } from '@/services/accounts/access';
import { getBusinessById, updateBusinessProfile } from '@/services/accounts/businesses';
import { useSetSession } from '@/services/accounts/session';
import { useSubmission } from '@/ui/useSubmission';
import { draftOf, type ProfileDraft, profileChanges } from './profileChanges';

/** What is typed about a business, and its saving. A reload meanwhile doesn't touch it. */
export function useProfileEditor(business: BusinessRow, reload: () => Promise<void>, onSaved: () => void) {
  const { businessId, userId } = useParams<'BusinessProfile'>();
  const setSession = useSetSession();
  const { busy, error, submit } = useSubmission();
  const [opened] = useState(() => draftOf(business));
  const [draft, setDraft] = useState(opened);
  const change = (part: Partial<ProfileDraft>) => setDraft((typed) => ({ ...typed, ...part }));

  const refreshSession = async () => {
    const access = await getAccess(businessId, userId);
    // Somebody who was removed meanwhile: a session without a role would allow everything.
    if (isOver(access)) return;
    setSession({ businessId, userId, ...access, currency: access.currency ?? draft.currency });
  };

  const save = () =>
    submit(async () => {
      if (!draft.name.trim()) return;
      // The update is given a name even when it wasn't changed: the one stored now, not the one
      // from the opening. A changed name comes later in the object and replaces it.
      const present = await getBusinessById(businessId);
      await updateBusinessProfile(businessId, userId, {
        businessName: present?.business_name ?? '',
        ...profileChanges(opened, draft),
      });
      await refreshSession();
      onSaved();
      reload().catch(() => {});
    });

  const isChanged = Object.keys(profileChanges(opened, draft)).length > 0;
  return { draft, change, isChanged, busy, error, save };
}
