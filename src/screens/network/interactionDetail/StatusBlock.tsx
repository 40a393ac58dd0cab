import { StyleSheet, View } from 'react-native';
import type { ApiResult } from '@/api/client';
import {
  changeEconomicInteractionState,
  type EconomicInteraction,
  type InteractionStatus,
} from '@/api/conversations';
import { createEconomicProcess, type EconomicProcess } from '@/api/economy';
import { askOnce, UNTIL_ANSWERED } from '@/api/once';
import { useTranslation } from '@/i18n/I18nProvider';
import type { TextKey } from '@/i18n/texts';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { HeroButton, LinkText, OutlineButton } from '@/ui/buttons';
import { useSorimoConfirm } from '@/ui/confirm';
import { useOutcomeDialogs } from '@/ui/outcomeDialogs';
import { GlassCard } from '@/ui/screen';
import { Tag, type TagTone } from '@/ui/tags';
import { AText } from '@/ui/text';
import { useSubmission } from '@/ui/useSubmission';
import type { UserActs } from './userActs';

const statuses: Record<InteractionStatus, [TextKey, TagTone]> = {
  INITIATED: ['reseau.interactionStatusInitiated', 'green'],
  IN_PROGRESS: ['reseau.interactionStatusInProgress', 'green'],
  SUSPENDED: ['reseau.interactionStatusSuspended', 'red'],
  ENDED_WITHOUT_FOLLOWUP: ['reseau.interactionStatusEndedWithoutFollowup', 'grey'],
  LED_TO_PROCESS: ['reseau.interactionStatusLedToProcess', 'green'],
  CLOSED: ['reseau.interactionStatusClosed', 'grey'],
};

interface StatusBlockProps {
  interaction: EconomicInteraction;
  /** The opportunity on which the conversation was opened. */
  opportunityId: string;
  speakingId: string;
  acts: UserActs;
  /** While an order's step waits for the service. */
  busy: boolean;
  showInteraction: (interaction: EconomicInteraction) => void;
}

/** How far a conversation about an opportunity has come, and what may follow. */
export function StatusBlock({ busy, ...talk }: StatusBlockProps) {
  const { t } = useTranslation();
  const steps = useStatusSteps(talk);
  const { status } = talk.interaction;
  const [label, tone] = statuses[status] ?? [];
  const isBusy = busy || steps.busy;
  const isOpen = status === 'INITIATED' || status === 'IN_PROGRESS';
  return (
    <GlassCard style={{ marginHorizontal: 16 }}>
      <View style={styles.title}>
        <AText w={700} accessibilityRole="header" size="heading">
          {t('reseau.interactionDetailTitle')}
        </AText>
        {label && <Tag label={t(label)} tone={tone} />}
      </View>
      {isOpen && (
        <HeroButton
          label={t('reseau.interactionCreateProcessButton')}
          disabled={isBusy}
          onPress={steps.handleCreateProcess}
          style={styles.button}
        />
      )}
      {status === 'INITIATED' && (
        <OutlineButton
          label={t('reseau.interactionAdvanceButton')}
          disabled={isBusy}
          onPress={steps.handleAdvance}
          style={styles.button}
        />
      )}
      {(isOpen || status === 'SUSPENDED') && (
        <View style={styles.button}>
          <LinkText label={t('reseau.interactionEndButton')} onPress={steps.handleEndWithoutFollowup} />
        </View>
      )}
    </GlassCard>
  );
}

function useStatusSteps({
  interaction,
  opportunityId,
  speakingId,
  acts,
  showInteraction,
}: Omit<StatusBlockProps, 'busy'>) {
  const { t } = useTranslation();
  const { businessId, userId } = useParams<'InteractionDetail'>();
  const navigation = useNavigation();
  const confirm = useSorimoConfirm();
  const { tellFailure } = useOutcomeDialogs();
  const { busy, submit } = useSubmission();

  const moveTo = async (state: InteractionStatus) => {
    const reply = await acts.act(() => changeEconomicInteractionState(interaction.id, state, speakingId));
    if (reply.success && reply.data) showInteraction(reply.data);
    else await tellFailure(reply.errorMessage);
  };

  /** Until the conversation says that it has led to a process, the button stands there and means the same one. */
  const startProcess = async () => {
    const wish = { purpose: 'process', subject: interaction.id, needsReply: true, lastsMs: UNTIL_ANSWERED };
    let created: ApiResult<EconomicProcess> = { success: false };
    await askOnce<unknown, unknown, unknown>(wish, async (key) => {
      created = await createEconomicProcess([opportunityId], [interaction.id], 'ENGAGEMENT', key);
      if (!created.data) return created;
      const moved = await changeEconomicInteractionState(interaction.id, 'LED_TO_PROCESS', speakingId);
      // Refused, this step takes nothing back: the next press must not make a second process.
      return { ...moved, errorCode: undefined };
    });
    // The process is there, whatever becomes of the conversation's state.
    return created;
  };

  return {
    busy,
    handleAdvance: () => submit(() => moveTo('IN_PROGRESS')),
    handleEndWithoutFollowup: () =>
      submit(async () => {
        const end = t('reseau.interactionEndButton');
        const isSure = await confirm({
          icon: 'close-circle-outline',
          tone: 'danger',
          title: end,
          confirmLabel: end,
          cancelLabel: t('common.cancel'),
        });
        if (isSure) await moveTo('ENDED_WITHOUT_FOLLOWUP');
      }),
    handleCreateProcess: () =>
      submit(async () => {
        const process = await acts.act(startProcess);
        if (!process.data) return void (await tellFailure(process.errorMessage));
        if (navigation.isFocused()) {
          navigation.navigate('ProcessusDetail', { businessId, userId, processId: process.data.id });
        }
      }),
  };
}

const styles = StyleSheet.create({
  title: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 10 },
  button: { marginTop: 12 },
});
