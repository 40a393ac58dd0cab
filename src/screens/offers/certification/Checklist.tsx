/*
 * Draws the form that comes before a request: the details still missing, the charter with its
 * checkbox, and the rules. It holds no state of its own; what is missing or ticked comes from the
 * certification object, and presses call that object's actions. The button in the bar sends the
 * request once the conditions are met, after which the hook's new view replaces this one. A failed
 * request leaves the form in place with a notice near the top.
 */
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { useNavigation } from '@/navigation/useNavigation';
import { CHARTER_REVIEW_DAYS } from '@/services/offers/charter';
import { CHARTER_ICONS } from '@/services/offers/charterIcons';
import { CHECKLIST } from '@/services/offers/checklist';
import { IconBadge } from '@/ui/badges';
import { HeroButton } from '@/ui/buttons';
import { CheckMark } from '@/ui/CheckMark';
import { ListRow } from '@/ui/ListRow';
import { Notice } from '@/ui/notices';
import { Press } from '@/ui/press';
import { GlassCard } from '@/ui/screen';
import { AText, SectionLabel } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { ActiveOffers } from './ActiveOffers';
import { CertificationPage as Page } from './CertificationPage';
import { StepRow } from './StepRow';
import type { Certification } from './useCertification';

/** What a business fills in and accepts before it asks to be verified. */
export function Checklist({ certification }: { certification: Certification }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  // The request button needs three things at once: nothing missing, the charter ticked and no
  // request under way. One missing detail keeps it disabled even with the charter ticked.
  const { missing, charterTicked, requesting, error, request } = certification;
  return (
    <Page
      bar={
        <HeroButton
          label={t('certification.requestButton')}
          disabled={missing.length > 0 || !charterTicked || requesting}
          onPress={request}
        />
      }
    >
      <View style={styles.headline}>
        <IconBadge d={CHARTER_ICONS.bolt} tone="orange" size={64} />
        <AText w={600} size="heading" style={styles.centred}>
          {t('certification.trust')}
        </AText>
      </View>
      {error && <Notice>{error}</Notice>}
      {certification.hasOffers && <ActiveOffers count={certification.activeOffers} />}
      <SectionLabel>{t('certification.checklistTitle')}</SectionLabel>
      <Details missing={missing} />
      <SectionLabel>{t('certification.theCharter')}</SectionLabel>
      <Charter ticked={charterTicked} onToggle={certification.toggleCharter} />
      <SectionLabel>{t('certification.howItWorksTitle')}</SectionLabel>
      <GlassCard mt={4} style={styles.rules}>
        <AText size="body">{t('certification.ruleRadius')}</AText>
        <AText size="body">{t('certification.ruleDuration')}</AText>
        <AText size="body">{t('certification.ruleFee')}</AText>
      </GlassCard>
      <AText size="detail" style={[styles.note, { color: palette.muted }]}>
        {t('certification.reviewFree', { days: CHARTER_REVIEW_DAYS })}
      </AText>
    </Page>
  );
}

/**
 * Sums up the completed details in a single row and gives each missing one a row of its own. Each
 * missing key needs a translation under "certification.".
 */
function Details({ missing }: { missing: Certification['missing'] }) {
  const { t } = useTranslation();
  const total = CHECKLIST.length;
  // Holds as long as missing contains keys of CHECKLIST without repeats. If the total were 6 with
  // 2 missing, done would be 4: one summary row, then two red ones. With nothing done the summary
  // is left out, and with nothing missing it says the profile is complete and is itself the last
  // row.
  const done = total - missing.length;
  return (
    <GlassCard pad={[4, 16]} mt={4}>
      {done > 0 && (
        <StepRow
          phase="done"
          last={missing.length === 0}
          label={
            done === total
              ? t('certification.profileComplete')
              : t('certification.profileDone', { done, total })
          }
        />
      )}
      {missing.map((key, index) => (
        <StepRow
          key={key}
          phase="missing"
          last={index === missing.length - 1}
          label={t(`certification.${key}`)}
        />
      ))}
    </GlassCard>
  );
}

/**
 * Reading and accepting are separate: the upper row only opens the charter, and the box only calls
 * onToggle. The tick is kept by the hook, so it is passed in and never changed here.
 */
function Charter({ ticked, onToggle }: { ticked: boolean; onToggle: () => void }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const { navigate } = useNavigation();
  // Serves as both the visible text and the checkbox's accessible name, which keeps the two the
  // same.
  const commitment = t('certification.commitment');
  return (
    <GlassCard pad={[4, 16]} mt={4}>
      <ListRow
        wraps
        picture={<IconBadge d={CHARTER_ICONS.leaf} tone="green" size={42} />}
        title={t('charter.title')}
        subtitle={t('certification.readFirst')}
        onPress={() => navigate('Charte')}
      />
      <Press
        role="checkbox"
        aria-checked={ticked}
        label={commitment}
        onPress={onToggle}
        style={[styles.commitment, { borderTopColor: palette.hairline }]}
      >
        <CheckMark checked={ticked} edge={palette.muted} />
        <AText size="body" style={styles.fill}>
          {commitment}
        </AText>
      </Press>
    </GlassCard>
  );
}

const styles = StyleSheet.create({
  headline: { alignItems: 'center', gap: 14, marginTop: 18, marginHorizontal: 30 },
  centred: { textAlign: 'center' },
  rules: { gap: 10 },
  note: { marginTop: 14, marginHorizontal: 26, textAlign: 'center' },
  commitment: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingVertical: 14, borderTopWidth: 1 },
  fill: { flex: 1 },
});
