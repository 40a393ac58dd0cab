/*
 * Shows one card at a time: the notice of a newer app, else loading bars, else the empty state, a
 * debt to be reminded of, or any other observation. `useAdvice` chooses what to show and supplies
 * the actions, while `formatObservation` words it. A debt has its own card because it offers two
 * actions; the others are a single button that calls `act`.
 */
import { ScrollView, StyleSheet, View } from 'react-native';
import type { StoredObservation } from '@/engine';
import { useTranslation } from '@/i18n/I18nProvider';
import { IconBadge } from '@/ui/badges';
import { HeroButton, LinkText } from '@/ui/buttons';
import { AubeHeader } from '@/ui/header';
import { icons } from '@/ui/icons';
import { LoadingBars } from '@/ui/LoadingBars';
import { Press } from '@/ui/press';
import { AubeScreen, GlassCard, useScrollEnd } from '@/ui/screen';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import type { SwatchTone } from '@/ui/tokens';
import { useAmountFormat } from '@/ui/useAmountFormat';
import { useAdvice } from './useAdvice';
import { formatObservation, maskToFirstAndLastFour, numberOf, textOf, type Wording } from './wording';

/** One piece of advice at a time, with the way to deal with it. */
export function AdviceCenterScreen() {
  const format = useAmountFormat();
  const { t, language } = useTranslation();
  const { palette } = useAube();
  const { update, observation, loading, act, remind } = useAdvice();
  // Stays null or undefined along with the observation. The branches below test both, which also
  // lets the cards take a wording that is certain to exist.
  const wording = observation && formatObservation(observation, t, language, format);
  return (
    <AubeScreen>
      <AubeHeader title="Conseils SORIMO" screen="AdviceCenter" />
      <ScrollView contentContainerStyle={{ paddingBottom: useScrollEnd() }}>
        <AText size="message" style={{ marginHorizontal: 26, marginTop: 12, color: palette.muted }}>
          {t('adviceCenter.subtitle')}
        </AText>
        {update ? (
          <AdviceCard icon={icons.download} tone="green" wording={update} onPress={act} />
        ) : loading ? (
          <LoadingBars count={1} height={220} />
        ) : !observation || !wording ? (
          <NoAdvice />
        ) : observation.ruleId === 'RULE_DEBT_DUE' ? (
          <DebtCard debt={observation} wording={wording} onRemind={() => remind(observation)} onOpen={act} />
        ) : (
          <AdviceCard
            {...lookOf(observation)}
            wording={wording}
            // The reasons are written in French alone.
            why={language === 'fr' ? observation.explanationChain?.join(' — ') : undefined}
            onPress={act}
          />
        )}
      </ScrollView>
    </AubeScreen>
  );
}

/**
 * Types without an icon here take the info one in `lookOf`.
 */
const ICONS: Partial<Record<StoredObservation['observationType'], string>> = {
  RISK: icons.warning,
  OPPORTUNITY: icons.trendUp,
};

/**
 * A risk is orange whatever its severity; other types turn orange from 60 on. An opportunity at 59
 * is green and at 60 orange, with the same rising icon.
 */
const lookOf = ({ observationType: type, severity }: StoredObservation) => ({
  icon: ICONS[type] ?? icons.info,
  tone: type === 'RISK' || severity >= 60 ? ('orange' as const) : ('green' as const),
});

interface AdviceCardProps {
  icon: string;
  tone: SwatchTone;
  /**
   * The notice of a newer app is passed here as it is, so it needs the same title and message as
   * an observation's wording.
   */
  wording: Wording;
  /**
   * Left out for readers of other languages than French, and then no line is drawn for it.
   */
  why?: string;
  onPress: () => void;
}

/**
 * The whole card is the button. Its label joins title and message, so a screen reader gets the
 * advice itself, and the screen's tests find the card by that text.
 */
function AdviceCard({ icon, tone, wording, why, onPress }: AdviceCardProps) {
  const { palette } = useAube();
  return (
    <Press label={`${wording.title}. ${wording.message}`} onPress={onPress}>
      <GlassCard pad={[22, 20]} style={styles.card}>
        <IconBadge d={icon} tone={tone} size={56} />
        <AText w={700} size="title">
          {wording.title}
        </AText>
        {wording.message ? (
          <AText size="body" style={styles.message}>
            {wording.message}
          </AText>
        ) : null}
        {why ? (
          <AText size="detail" style={{ color: palette.muted }}>
            {why}
          </AText>
        ) : null}
      </GlassCard>
    </Press>
  );
}

interface DebtCardProps {
  /**
   * Needed beside the wording, since the name, phone number and amount are shown on lines of their
   * own.
   */
  debt: StoredObservation;
  wording: Wording;
  /**
   * Leads to the choice of a conversation, with the message already written.
   */
  onRemind: () => void;
  /**
   * Follows the target stored with the observation, through `act`.
   */
  onOpen: () => void;
}

/**
 * Unlike `AdviceCard`, the card itself can't be pressed: reminding and opening the debt are
 * separate controls. The phone number is masked before it is shown, as in '+228 •• 2233', while
 * the reminder button carries the customer's name.
 */
function DebtCard({ debt, wording, onRemind, onOpen }: DebtCardProps) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const formatAmount = useAmountFormat();
  const name = textOf(debt, 'customerName');
  return (
    <GlassCard pad={[22, 20]} style={styles.card}>
      <IconBadge d={icons.warning} tone="red" size={56} />
      <View>
        <AText w={700} size="caption" style={{ color: palette.red.accent, letterSpacing: 1.2 }}>
          {wording.title.toUpperCase()}
        </AText>
        <AText w={700} size="header">
          {name}
        </AText>
        <AText size="message" style={{ color: palette.muted }}>
          {maskToFirstAndLastFour(textOf(debt, 'customerPhone'))}
        </AText>
      </View>
      <View style={[styles.owed, { backgroundColor: palette.red.bg }]}>
        <AText size="detail" style={{ color: palette.red.tx }}>
          {t('debtDetail.remainingDue')}
        </AText>
        <AText w={700} size="amount" style={{ color: palette.red.accent }}>
          {formatAmount(numberOf(debt, 'amount'))}
        </AText>
      </View>
      <AText size="body" style={styles.message}>
        {wording.message}
      </AText>
      <HeroButton label={t('advice.debtDueReminderCall', { name })} onPress={onRemind} />
      <LinkText label={t('advice.debtDueViewDetail')} onPress={onOpen} />
    </GlassCard>
  );
}

/**
 * Stands for a choice that has been made and found nothing. While the choice is still open the
 * observation is undefined, and the loading bars are shown instead, so nobody reads that all is
 * well too early.
 */
function NoAdvice() {
  const { t } = useTranslation();
  const { palette } = useAube();
  return (
    <View style={styles.empty}>
      <IconBadge d={icons.check} tone="green" size={92} />
      <AText w={700} size="title" style={{ marginTop: 14 }}>
        {t('adviceCenter.emptyTitle')}
      </AText>
      <AText size="body" style={{ textAlign: 'center', color: palette.muted }}>
        {t('adviceCenter.empty')}
      </AText>
    </View>
  );
}

/**
 * `card` and `message` are shared by both kinds of card, so a change to either shows on the debt
 * and on the other advice.
 */
const styles = StyleSheet.create({
  card: { marginTop: 16, gap: 14 },
  message: { lineHeight: 24 },
  owed: { borderRadius: 18, padding: 14 },
  empty: { marginTop: 90, paddingHorizontal: 36, alignItems: 'center', gap: 8 },
});
