/*
 * Joins what the phone stores with what the service answers into the one object the certification
 * views draw from. The phone's records are read again after the service replies, after a pull and
 * after a request, so the view follows from fresh rows. A refusal also starts a pull for its
 * reason, which the loading state does not wait for.
 */
import { useState } from 'react';
import { fetchCertificationDetails } from '@/api/certification';
import { useTranslation } from '@/i18n/I18nProvider';
import { useParams } from '@/navigation/useNavigation';
import { getBusinessById, requestCertificationLocally } from '@/services/accounts/businesses';
import { getUserById } from '@/services/accounts/users';
import { CHARTER_VERSION } from '@/services/offers/charter';
import { missingDetails } from '@/services/offers/checklist';
import { enqueueAllLocalOpportunities, getOpportunitiesForBusiness } from '@/services/offers/offers';
import { pullForUser } from '@/sync/pull';
import { useCachedLoad } from '@/ui/useCachedLoad';
import { useRecords } from '@/ui/useRecords';
import { useSubmission } from '@/ui/useSubmission';
import { certificationView, currentAnswer } from './certificationView';

export function useCertification() {
  const { businessId, userId } = useParams<'Certification'>();
  const { t } = useTranslation();
  const [charterTicked, setCharterTicked] = useState(false);
  const [applyingAgain, setApplyingAgain] = useState(false);
  const { submit, busy, error } = useSubmission();

  const own = useRecords(`certification:${businessId}`, async () => {
    const business = await getBusinessById(businessId);
    // Offers that can't be read count as none, so the rest of the page still loads.
    const offers = await getOpportunitiesForBusiness(businessId).catch(() => []);
    return {
      business,
      missing: missingDetails(await getUserById(userId), business),
      hasOffers: offers.length > 0,
      activeOffers: offers.filter(({ status }) => status === 'ACTIVE').length,
    };
  });

  const server = useCachedLoad(`certificationStatus:${businessId}`, async () => {
    // Not awaited and its failure ignored, so it neither delays nor stops the status check.
    enqueueAllLocalOpportunities(businessId).catch(() => {});
    const details = await fetchCertificationDetails(businessId);
    // A pull may have brought the decision while the service was asked.
    await own.reload();
    // On a bad line that takes minutes: the answer is shown meanwhile.
    if (details?.status === 'REJECTED') bringReason().catch(() => {});
    return details;
  });
  // Defined below its caller, which works because the loader awaits the service before it gets
  // here.
  const bringReason = async () => {
    const business = await getBusinessById(businessId);
    // A request pending on the phone shows as PENDING whatever the service refused, so the reason
    // would not be seen.
    if (business?.certification_status === 'PENDING') return;
    await pullForUser(businessId, userId);
    await own.reload();
  };

  const business = own.data?.business ?? null;
  const answer = currentAnswer(server.data ?? null, business);
  const request = async () => {
    try {
      await requestCertificationLocally(businessId, userId, CHARTER_VERSION);
    } catch (failure) {
      // An error with its own message reaches the user as it is; anything else gets the general
      // text.
      if (failure instanceof Error && failure.message) throw failure;
      throw new Error(t('certification.requestFailed'));
    }
    // Reread before the flag falls: with the service's last answer still REJECTED, the old row
    // would bring the refusal back for a moment. A failed request never gets here, so the
    // checklist stays open.
    await own.reload();
    setApplyingAgain(false);
  };

  // Once currentAnswer has dropped an outdated answer, reviewedAt comes from the phone's row, so
  // date and view agree.
  return {
    loading: own.loading || server.loading,
    view: certificationView(answer, business?.certification_status, applyingAgain),
    missing: own.data?.missing ?? [],
    /** Whatever has become of them. */
    hasOffers: own.data?.hasOffers ?? false,
    activeOffers: own.data?.activeOffers ?? 0,
    reviewedAt: answer?.reviewedAt ?? business?.certification_reviewed_at ?? null,
    requestedAt: business?.certification_requested_at ?? null,
    rejectionReason: business?.certification_rejection_reason?.trim() || null,
    charterTicked,
    toggleCharter: () => setCharterTicked(!charterTicked),
    requesting: busy,
    error,
    request: () => submit(request),
    // Sends nothing yet. It only opens the checklist, with the charter to be accepted anew.
    applyAgain: () => {
      setCharterTicked(false);
      setApplyingAgain(true);
    },
  };
}

export type Certification = ReturnType<typeof useCertification>;
