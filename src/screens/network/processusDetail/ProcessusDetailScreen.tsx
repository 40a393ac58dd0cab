/*
 * Shows an economic process with its state, its family and the number of its opportunities, and
 * moves it on one step at a time. Loading and advancing both store the process that the server
 * returns, so the screen shows the state the server answered with and not the one it asked for.
 * `nextStates` gives the step to ask for, and the badges take their texts from the two tables.
 */
import { useState } from 'react';
import { View } from 'react-native';
import {
  changeEconomicProcessState,
  type EconomicProcess,
  getEconomicProcess,
  type ProcessFamily,
  type ProcessStatus,
} from '@/api/economy';
import { useTranslation } from '@/i18n/I18nProvider';
import type { TextKey } from '@/i18n/texts';
import { useParams } from '@/navigation/useNavigation';
import { HeroButton, OutlineButton } from '@/ui/buttons';
import { useSorimoConfirm } from '@/ui/confirm';
import { useOutcomeDialogs } from '@/ui/outcomeDialogs';
import { AText } from '@/ui/text';
import { spacing } from '@/ui/tokens';
import { useSubmission } from '@/ui/useSubmission';
import { type Badge, MutedText, PageTitle, PlainCard, PlainPage, StatusBadge } from '../PlainPage';
import { useFocusLoad } from '../useFocusLoad';

/**
 * Text key and colour of the badge for each state. As a full `Record`, the table fails to compile
 * when a state is added to `ProcessStatus` without an entry here.
 */
const statuses: Record<ProcessStatus, Badge<TextKey>> = {
  INITIATED: ['reseau.processusStatusInitiated', 'primary'],
  IN_PREPARATION: ['reseau.processusStatusInPreparation', 'primary'],
  IN_PROGRESS: ['reseau.processusStatusInProgress', 'primary'],
  SUSPENDED: ['reseau.processusStatusSuspended', 'danger'],
  RESUMED: ['reseau.processusStatusResumed', 'primary'],
  FINISHED: ['reseau.processusStatusFinished', 'success'],
  CLOSED: ['reseau.processusStatusClosed', 'textMuted'],
};

const families: Record<ProcessFamily, TextKey> = {
  PREPARATION: 'reseau.processusFamilyPreparation',
  ENGAGEMENT: 'reseau.processusFamilyEngagement',
  EXECUTION: 'reseau.processusFamilyExecution',
  CLOSURE: 'reseau.processusFamilyClosure',
};

/** From any other state the button closes the process. */
const nextStates: Partial<Record<ProcessStatus, ProcessStatus>> = {
  INITIATED: 'IN_PROGRESS',
  IN_PROGRESS: 'FINISHED',
};

/** What two people do together about an opportunity. */
export function ProcessusDetailScreen() {
  const { t } = useTranslation();
  const { processId } = useParams<'ProcessusDetail'>();
  const confirm = useSorimoConfirm();
  const { tellFailure } = useOutcomeDialogs();
  const { busy, submit } = useSubmission();
  const [process, setProcess] = useState<EconomicProcess | null>(null);
  // A reply without data leaves the process already shown in place. The reply is returned in
  // either case, so `useFocusLoad` can see how the load went.
  const load = useFocusLoad(async () => {
    const reply = await getEconomicProcess(processId);
    if (reply.data) setProcess(reply.data);
    return reply;
  });

  // `SUSPENDED` has no entry in `nextStates` and so asks for `CLOSED`, while `INITIATED` asks for
  // `IN_PROGRESS`. If the change fails, the process stays as it was, the button remains, and the
  // error is told in a dialog.
  const advance = async (status: ProcessStatus) => {
    const reply = await changeEconomicProcessState(processId, nextStates[status] ?? 'CLOSED');
    if (reply.data) setProcess(reply.data);
    else await tellFailure(reply.errorMessage);
  };
  const transform = () =>
    confirm({
      icon: 'information-circle-outline',
      tone: 'neutral',
      title: t('reseau.processusTransformButton'),
      message: t('reseau.processusTransformComingSoon'),
      confirmLabel: t('common.ok'),
    });

  // `FINISHED` has to be excluded by name: `nextStates` has no entry for it, so the button would
  // otherwise offer to close a finished process. The press goes through `submit`, whose `busy`
  // puts the button in its loading state.
  return (
    <PlainPage load={load} hasContent={process !== null}>
      {process && (
        <>
          <PageTitle>{t('reseau.processusDetailTitle')}</PageTitle>
          <ProcessBadges process={process} />
          <PlainCard>
            <MutedText>{t('reseau.opportuniteDetailTitle')}</MutedText>
            <AText size="item">{String(process.opportunityIds.length)}</AText>
          </PlainCard>
          {process.processFamily === 'ENGAGEMENT' && (
            <OutlineButton label={t('reseau.processusTransformButton')} onPress={transform} />
          )}
          {process.status !== 'FINISHED' && process.status !== 'CLOSED' && (
            <HeroButton
              label={t('reseau.processusAdvanceButton')}
              loading={busy}
              onPress={() => submit(() => advance(process.status))}
            />
          )}
        </>
      )}
    </PlainPage>
  );
}

function ProcessBadges({ process }: { process: EconomicProcess }) {
  const { t } = useTranslation();
  // A state that the table does not know gives an empty list instead of an error on destructuring.
  // Label and colour are then undefined, and `t` is called only with a key that was found, for the
  // family as well.
  const [status, color] = statuses[process.status] ?? [];
  const family = families[process.processFamily];
  return (
    <View style={{ flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm }}>
      <StatusBadge label={status && t(status)} color={color} />
      <StatusBadge label={family && t(family)} isPlain />
    </View>
  );
}
