import {
  changeEconomicPublicationState,
  createEconomicPublication,
  type EconomicPublication,
  publishEconomicPublication,
  removeEconomicPublication,
} from '@/api/capacities';
import { useTranslation } from '@/i18n/I18nProvider';
import type { TextKey } from '@/i18n/texts';
import { useParams } from '@/navigation/useNavigation';
import { HeroButton, OutlineButton } from '@/ui/buttons';
import { useOutcomeDialogs } from '@/ui/outcomeDialogs';
import { AText } from '@/ui/text';
import { useSubmission } from '@/ui/useSubmission';
import { PlainCard } from '../PlainPage';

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

  const prepare = () => {
    if (!publication) return take(createEconomicPublication(capacityId));
    if (status === 'WITHDRAWN') return take(changeEconomicPublicationState(publication.id, 'DRAFT'));
    return publication;
  };
  const publish = async () => {
    const prepared = await prepare();
    if (prepared) await take(publishEconomicPublication(prepared.id));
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
