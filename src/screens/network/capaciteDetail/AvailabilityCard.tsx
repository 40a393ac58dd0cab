import { Switch } from 'react-native';
import {
  type Availability,
  changeEconomicCapabilityState,
  declareEconomicCapabilityAvailability,
  type EconomicCapability,
  getEconomicCapability,
  updateEconomicCapabilityAvailability,
} from '@/api/capacities';
import type { ApiResult } from '@/api/client';
import { useTranslation } from '@/i18n/I18nProvider';
import { useOutcomeDialogs } from '@/ui/outcomeDialogs';
import { AText } from '@/ui/text';
import { colors } from '@/ui/tokens';
import { useSubmission } from '@/ui/useSubmission';
import { MutedText, PageRow, PlainCard } from '../PlainPage';

interface AvailabilityCardProps {
  capacity: EconomicCapability;
  onChange: (capacity: EconomicCapability) => void;
}

/** Whether the capacity can be had now. */
export function AvailabilityCard({ capacity, onChange }: AvailabilityCardProps) {
  const { t } = useTranslation();
  const { tellFailure } = useOutcomeDialogs();
  const { busy, submit } = useSubmission();
  const isOn = capacity.availability === 'AVAILABLE';

  const toggle = async () => {
    const { changed, isStatusBehind, errorMessage } = await setAvailability(
      capacity,
      isOn ? 'UNAVAILABLE' : 'AVAILABLE',
    );
    if (!changed) return void (await tellFailure(errorMessage));
    onChange(changed);
    if (isStatusBehind) {
      void tellFailure(
        "La disponibilité a changé, mais le statut officiel n'a pas pu être mis à jour. Réessayez la bascule.",
      );
    }
  };

  return (
    <PlainCard>
      <PageRow>
        <AText w={600} size="item">
          {t('reseau.capacityAvailabilityLabel')}
        </AText>
        <Switch
          accessibilityLabel={t('reseau.capacityAvailabilityLabel')}
          value={isOn}
          disabled={busy}
          onValueChange={() => submit(toggle)}
          trackColor={{ true: colors.success, false: colors.border }}
          thumbColor="#FFFFFF"
        />
      </PageRow>
      <MutedText>{t(isOn ? 'reseau.capacityAvailabilityOn' : 'reseau.capacityAvailabilityOff')}</MutedText>
    </PlainCard>
  );
}

interface Outcome {
  /** Missing when nothing has changed. */
  changed?: EconomicCapability;
  isStatusBehind?: boolean;
  errorMessage?: string;
}

/** Changes the availability, then the official status where that follows it. */
async function setAvailability(
  { id, availability: known }: EconomicCapability,
  wanted: Availability,
): Promise<Outcome> {
  const set = known === null ? declareEconomicCapabilityAvailability : updateEconomicCapabilityAvailability;
  const reply = await set(id, wanted);
  if (!reply.data) return { errorMessage: reply.errorMessage };
  const move = followingMove(reply.data, wanted);
  const moved: ApiResult<EconomicCapability> = move ? await changeEconomicCapabilityState(id, move) : reply;
  const read = await getEconomicCapability(id);
  // The phone's stored copy is older than what the service has just answered.
  const latest = read.offline ? null : read.data;
  return { changed: latest ?? moved.data ?? reply.data, isStatusBehind: !moved.data };
}

function followingMove({ status }: EconomicCapability, wanted: Availability) {
  if (wanted === 'UNAVAILABLE') return status === 'AVAILABLE' ? 'TEMPORARILY_UNAVAILABLE' : null;
  return ['DECLARED', 'IN_PREPARATION', 'TEMPORARILY_UNAVAILABLE'].includes(status) ? 'AVAILABLE' : null;
}
