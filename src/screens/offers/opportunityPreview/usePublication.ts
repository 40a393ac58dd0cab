/*
 * Holds the state behind the preview and publishes the draft passed in the route parameters. It
 * reads the business for display, folds the extra texts of the draft into its description, and
 * creates either a grouped or a single offer. A failure is told in a dialog and leaves the preview
 * open for another try; a success is announced and then replaces the whole navigation history.
 */
import { useEffect, useState } from 'react';
import type { BusinessRow } from '@/db/rows';
import { useTranslation } from '@/i18n/I18nProvider';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { getBusinessById } from '@/services/accounts/businesses';
import { createGroupedOpportunity, createOpportunity, type OfferDraft } from '@/services/offers/offers';
import { useSorimoConfirm } from '@/ui/confirm';
import { friendlyError } from '@/ui/friendlyError';
import { useOutcomeDialogs } from '@/ui/outcomeDialogs';
import { showAnswer } from '@/ui/showAnswer';
import { useSubmitGuard } from '@/ui/useSubmitGuard';

export function usePublication() {
  const { draft } = useParams<'OpportunityPreview'>();
  const { t } = useTranslation();
  const navigation = useNavigation();
  const confirm = useSorimoConfirm();
  const { tellSuccess } = useOutcomeDialogs();
  const guard = useSubmitGuard();
  const [publishing, setPublishing] = useState(false);
  const [business, setBusiness] = useState({ name: '', certified: false });

  const { businessId } = draft;
  useEffect(
    () =>
      showAnswer(getBusinessById(businessId), (row) => {
        // When no row is found, the empty name and the missing badge stay as they are.
        if (row) setBusiness({ name: row.business_name, certified: isCertified(row) });
      }),
    [businessId],
  );

  /** Buyers get no other text than the description: whatever else they must know stands at its end. */
  const describe = (offer: OfferDraft): string | undefined => {
    // With the place "Salle bleue, Rue 4", a line is added unless a line of the description
    // already says exactly that. Empty parts drop out, and if nothing is left the result is
    // undefined instead of an empty text.
    const { description, forWhom, importantInfo } = offer;
    const place = placeOf(offer);
    const isNamed = description?.split('\n').some((line) => line.trim() === place);
    return (
      [
        description,
        !isNamed && place,
        forWhom && t('referenceOpportunity.forWhomPrefix', { forWhom }),
        importantInfo,
      ]
        .filter(Boolean)
        .join('\n') || undefined
    );
  };

  const publish = async () => {
    setPublishing(true);
    // forWhom and importantInfo are taken out because describe has already written them into the
    // description.
    const { items, forWhom, importantInfo, ...offer } = { ...draft, description: describe(draft) };
    try {
      if (items?.length) await createGroupedOpportunity({ ...offer, items });
      else await createOpportunity(offer);
    } catch (failure) {
      // Released on failure only; after a success the button stays busy until the screen is
      // replaced.
      setPublishing(false);
      await confirm({
        icon: 'alert-circle-outline',
        tone: 'danger',
        title: t('opportunityType.title'),
        message: friendlyError(failure),
        confirmLabel: t('common.ok'),
      });
      return;
    }
    // Read anew: whoever is quick has pressed before the preview knew it.
    const certified = isCertified(await getBusinessById(businessId).catch(() => null));
    // The offer is stored by now, so a failed reading of the business counts as not certified
    // instead of being reported as a failed publication.
    await tellSuccess(
      t('opportunityPreview.successTitle'),
      t(certified ? 'opportunityPreview.successText' : 'opportunityPreview.successUnverified'),
    );
    const person = { businessId, userId: draft.createdByUserId };
    // Index 2 opens the choice of kind, with the certification screen and the tabs beneath it.
    // Going back therefore cannot return to the published draft and publish it twice.
    navigation.reset({
      index: 2,
      routes: [
        { name: 'MainTabs' },
        { name: 'Certification', params: person },
        { name: 'OpportunityTypeSelect', params: person },
      ],
    });
  };

  return { draft, business, publishing, publish: () => guard(publish), modify: navigation.goBack };
}

const isCertified = (business: BusinessRow | null): boolean => business?.certification_status === 'CERTIFIED';

/** Where an offer takes place, unless that is the business itself. */
const placeOf = ({ locationType, locationName, locationAddress }: OfferDraft): string =>
  locationType === 'OTHER' ? [locationName, locationAddress].filter(Boolean).join(', ') : '';
