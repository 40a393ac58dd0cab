import {
  changeEconomicPublicationState,
  createEconomicPublication,
  type EconomicPublication,
  getCapabilityEconomicPublications,
  publishEconomicPublication,
  removeEconomicPublication,
} from '@/api/capacities';
import { CONNECTION_FAILED } from '@/api/replies';
import { useTranslation } from '@/i18n/I18nProvider';
import type { TextKey } from '@/i18n/texts';
import { useParams } from '@/navigation/useNavigation';
import { HeroButton, OutlineButton } from '@/ui/buttons';
import { useOutcomeDialogs } from '@/ui/outcomeDialogs';
import { AText } from '@/ui/text';
import { useSubmission } from '@/ui/useSubmission';
import { PlainCard } from '../PlainPage';
import { chooseHeldPublication } from './publication';

interface PublicationCardProps {
  publication: EconomicPublication | null;
  onChange: (publication: EconomicPublication) => void;
}

/** Whether the network sees the capacity. */
export function PublicationCard({ publication, onChange }: PublicationCardProps) {
  const { t } = useTranslation();
  const { capacityId } = useParams<'CapaciteDetail'>();
  const { tellFailure } = useOutcomeDialogs();
  const { busy, submit } = useSubmission();
  const status = publication?.status;

  /** Held as soon as it exists: after a failure, the next press goes on with it and makes no second one. */
  const take = async (request: ReturnType<typeof publishEconomicPublication>) => {
    const reply = await request;
    if (reply.data) onChange(reply.data);
    else await tellFailure(reply.errorMessage);
    return reply.data;
  };

  /** There may be one that the screen doesn't know of: its list did not come, or the reply to an earlier press. */
  const findOrCreate = async () => {
    const { data: known, offline, errorMessage } = await getCapabilityEconomicPublications(capacityId);
    if (!known || offline) return void (await tellFailure(offline ? CONNECTION_FAILED : errorMessage));
    const held = chooseHeldPublication(known);
    if (!held) return take(createEconomicPublication(capacityId));
    onChange(held);
    return held;
  };
  const publish = async () => {
    let held = publication ?? (await findOrCreate());
    if (held?.status === 'WITHDRAWN') held = await take(changeEconomicPublicationState(held.id, 'DRAFT'));
    if (held && held.status !== 'PUBLISHED') await take(publishEconomicPublication(held.id));
  };

  return (
    <PlainCard>
      <AText w={600} size="item">
        {t((status && lines[status]) ?? 'reseau.capacityPublicationStatusDraft')}
      </AText>
      {publication && status === 'PUBLISHED' ? (
        <OutlineButton
          label={t('reseau.capacityWithdrawButton')}
          disabled={busy}
          onPress={() => submit(() => take(removeEconomicPublication(publication.id)))}
        />
      ) : (
        <HeroButton
          label={t('reseau.capacityPublishButton')}
          loading={busy}
          onPress={() => submit(publish)}
        />
      )}
    </PlainCard>
  );
}

const lines: Partial<Record<EconomicPublication['status'], TextKey>> = {
  PUBLISHED: 'reseau.capacityPublicationStatusPublished',
  WITHDRAWN: 'reseau.capacityPublicationStatusWithdrawn',
};
