/*
 * Loads an opportunity with its need, first publication and conversations, and derives from them
 * whom the user can write to. The load fills separate pieces of state one after another, so the
 * screen can show the opportunity before the rest has arrived. Talking and dismissing use what was
 * loaded; both go through the same submission, which also gives the busy flag.
 */
import { useState } from 'react';
import { getEconomicPublication } from '@/api/capacities';
import { createEconomicInteraction } from '@/api/conversations';
import {
  changeEconomicOpportunityState,
  type EconomicNeed,
  type EconomicOpportunity,
  getEconomicNeed,
  getEconomicOpportunity,
  getOpportunityEconomicInteractions,
} from '@/api/economy';
import { useTranslation } from '@/i18n/I18nProvider';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { useSorimoConfirm } from '@/ui/confirm';
import { useOutcomeDialogs } from '@/ui/outcomeDialogs';
import { useSubmission } from '@/ui/useSubmission';
import { useFocusLoad } from '../useFocusLoad';

/** One opportunity, who is on its other side, and how the user gets in touch. */
export function useOpportunite() {
  const { t } = useTranslation();
  const { businessId, userId, opportunityId } = useParams<'OpportuniteDetail'>();
  const navigation = useNavigation();
  const confirm = useSorimoConfirm();
  const { tellFailure } = useOutcomeDialogs();
  const { busy, submit } = useSubmission();
  const [opportunity, setOpportunity] = useState<EconomicOpportunity | null>(null);
  const [need, setNeed] = useState<EconomicNeed | null>(null);
  const [providerId, setProviderId] = useState<string | null>(null);
  const [interactionId, setInteractionId] = useState<string | null>(null);

  // Only the first reply is handed back as the outcome of the load. If a later read brings no
  // data, its piece of state stays as it was and the following reads still run.
  const load = useFocusLoad(async () => {
    const reply = await getEconomicOpportunity(opportunityId);
    const { data: read } = reply;
    if (!read) return reply;
    setOpportunity(read);
    // Opening a detected opportunity is what reveals it; any other status is left alone. Without a
    // new version in the reply, the one just read stays on show.
    if (read.status === 'DETECTED') {
      const { data: revealed } = await changeEconomicOpportunityState(opportunityId, 'REVEALED');
      if (revealed) setOpportunity(revealed);
    }
    const { data: readNeed } = await getEconomicNeed(read.needId);
    if (readNeed) setNeed(readNeed);
    // Only the first publication counts for the other side. An empty list gives no id, and the
    // request is skipped.
    const [publicationId] = read.publicationIds;
    const { data: publication } = publicationId ? await getEconomicPublication(publicationId) : {};
    if (publication) setProviderId(publication.ownerIdentityId);
    const { data: interactions } = await getOpportunityEconomicInteractions(opportunityId);
    // The opportunity may have conversations between other people, so only one that includes the
    // user is taken up.
    const own = interactions?.find(({ participantIds }) => participantIds.includes(userId));
    if (own) setInteractionId(own.id);
    return reply;
  });

  const seekerId = need?.identityId ?? null;
  // If the user owns the need, the other side is the publication's owner; otherwise it is the
  // need's owner. With need "awa" and publication "komi", "awa" gets "komi" and "komi" gets "awa".
  const counterpartId = seekerId === userId ? providerId : seekerId;
  const openConversation = (id: string) =>
    navigation.push('InteractionDetail', { businessId, userId, interactionId: id });

  const initiate = async () => {
    // Both owners must be known before anything is sent.
    if (!counterpartId || !providerId) return;
    // This happens when the user owns both the need and the publication.
    if (counterpartId === userId) {
      await confirm({
        icon: 'alert-circle-outline',
        tone: 'danger',
        title: t('reseau.opportuniteInitiateButton'),
        message: t('reseau.opportuniteSelfMatchError'),
        confirmLabel: t('common.ok'),
      });
      return;
    }
    const reply = await createEconomicInteraction(opportunityId, counterpartId);
    // The user may have left while the request ran; the conversation is then created but not
    // opened over another screen.
    if (!reply.data) await tellFailure(reply.errorMessage);
    else if (navigation.isFocused()) openConversation(reply.data.id);
  };

  const dismiss = async () => {
    const isSure = await confirm({
      icon: 'close-circle-outline',
      tone: 'danger',
      title: t('reseau.opportuniteDismissConfirm'),
      confirmLabel: t('reseau.opportuniteDismissButton'),
      cancelLabel: t('common.cancel'),
    });
    if (!isSure) return;
    const reply = await changeEconomicOpportunityState(opportunityId, 'CLOSED');
    // The returned opportunity replaces the one on show, which is how the screen learns that it is
    // closed.
    if (reply.data) setOpportunity(reply.data);
    else await tellFailure(reply.errorMessage);
  };

  return {
    load,
    opportunity,
    need,
    busy,
    hasConversation: interactionId !== null,
    hasProfile: seekerId !== null || providerId !== null,
    // A known conversation opens at once, without a request; a new one is created first.
    talk: () => (interactionId ? openConversation(interactionId) : submit(initiate)),
    viewProfile: () => {
      if (counterpartId)
        navigation.navigate('ProfilPublic', { businessId, userId, identityId: counterpartId });
    },
    dismiss: () => submit(dismiss),
  };
}
