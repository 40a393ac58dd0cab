/*
 * Chooses and draws the view that fits a shop's certification. The hook supplies one object with
 * the view's name, the dates, the offer counts and the actions; VIEWS maps the name to a
 * component, which gets that whole object. The views share the page layout and the small cards and
 * buttons further down, and leave state to the hook. Applying again changes the hook's state,
 * which swaps the refusal for the checklist without leaving the screen.
 */
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { formatDateBritish } from '@/services/dates';
import { CHARTER_REVIEW_DAYS } from '@/services/offers/charter';
import { CHARTER_ICONS } from '@/services/offers/charterIcons';
import { IconBadge } from '@/ui/badges';
import { HeroButton, LinkText, OutlineButton } from '@/ui/buttons';
import { LoadingBars } from '@/ui/LoadingBars';
import { GlassCard } from '@/ui/screen';
import { AText, SectionLabel } from '@/ui/text';
import { useAube } from '@/ui/theme';
import type { SwatchTone } from '@/ui/tokens';
import { ActiveOffers } from './ActiveOffers';
import { CertificationPage as Page } from './CertificationPage';
import { Checklist } from './Checklist';
import { StepRow } from './StepRow';
import { type Certification, useCertification } from './useCertification';

/** Where a business asks to be verified, follows its request, and publishes offers. */
export function CertificationScreen() {
  // Called here and not in the views, so the ticked charter and the wish to apply again outlive a
  // change of view.
  const certification = useCertification();
  // With neither an answer nor a stored row the view works out as CHECKLIST, so waiting keeps that
  // from appearing before the facts are in.
  if (certification.loading) {
    return (
      <Page titleKey="certification.title" bar={null}>
        <LoadingBars />
      </Page>
    );
  }
  // Hides the View of react-native within this function only; the components below use the
  // imported one.
  const View = VIEWS[certification.view];
  return <View certification={certification} />;
}

interface ViewProps {
  certification: Certification;
}

/**
 * The keys have to cover every CertificationView, or the lookup above no longer type-checks. The
 * functions can be named before their definitions because declarations are hoisted.
 */
const VIEWS = { CHECKLIST: Checklist, PENDING: Pending, CERTIFIED: Verified, REJECTED: Rejected };

/**
 * Without a review date the card shows its title alone. The offers card stands here even at a
 * count of 0.
 */
function Verified({ certification: { reviewedAt, activeOffers } }: ViewProps) {
  const { t, language } = useTranslation();
  const { navigate } = useNavigation();
  const person = useParams<'Certification'>();
  return (
    <Page
      bar={
        <>
          <OfferButton />
          <OutlineButton
            label={t('certification.seeOffers')}
            onPress={() => navigate('OpportunityHistory', person)}
            style={styles.second}
          />
        </>
      }
    >
      <StateCard icon={CHARTER_ICONS.shield} tone="amber" title={t('certification.verified')}>
        {reviewedAt && t('certification.verifiedSince', { date: formatDateBritish(reviewedAt, language) })}
      </StateCard>
      <Note>{t('certification.badgeMeaning')}</Note>
      <ActiveOffers count={activeOffers} />
      <View style={styles.charter}>
        <LinkText label={t('certification.rereadCharter')} onPress={() => navigate('Charte')} />
      </View>
    </Page>
  );
}

function Pending({ certification: { requestedAt, activeOffers } }: ViewProps) {
  const { t, language } = useTranslation();
  // Joined directly to the sentence about the answer, so any space between the two has to come
  // from the translation. Without a request date only that second sentence remains.
  const sentOn = requestedAt
    ? t('certification.sentOn', { date: formatDateBritish(requestedAt, language) })
    : '';
  return (
    <Page
      bar={
        <>
          <OfferButton />
          <CharterButton label={t('certification.readCharterAgain')} />
        </>
      }
    >
      <StateCard icon={CHARTER_ICONS.clock} tone="amber" title={t('certification.underReview')}>
        {sentOn + t('certification.answerWithin', { days: CHARTER_REVIEW_DAYS })}
      </StateCard>
      <SectionLabel>{t('certification.whatHappens')}</SectionLabel>
      <GlassCard pad={[4, 16]} mt={4}>
        <StepRow phase="done" label={t('certification.stepSent')} />
        <StepRow phase="current" label={t('certification.stepReview')} />
        <StepRow last phase="next" label={t('certification.stepAnswer')} />
      </GlassCard>
      <Note>{t('certification.offersMeanwhile')}</Note>
      <ActiveOffers count={activeOffers} />
    </Page>
  );
}

/**
 * The refusal and its reason can arrive at different times: until the phone holds a reason, the
 * default text stands in, and a later reload replaces it.
 */
function Rejected({ certification }: ViewProps) {
  // hasOffers counts offers of any status, activeOffers only those that run. A shop with three
  // ended offers therefore still gets the card, with a count of 0, and can reach its history.
  const { reviewedAt, rejectionReason, applyAgain, hasOffers, activeOffers } = certification;
  const { t, language } = useTranslation();
  return (
    <Page
      bar={
        <>
          <HeroButton label={t('certification.applyAgain')} onPress={applyAgain} />
          <CharterButton label={t('certification.readCharter')} />
        </>
      }
    >
      <StateCard icon={CHARTER_ICONS.warn} tone="red" title={t('certification.notAccepted')}>
        {reviewedAt && t('certification.reviewedOn', { date: formatDateBritish(reviewedAt, language) })}
      </StateCard>
      <SectionLabel>{t('certification.reason')}</SectionLabel>
      <GlassCard mt={4}>
        <AText>{rejectionReason ?? t('certification.defaultReason')}</AText>
      </GlassCard>
      <Note>{t('certification.requestKept')}</Note>
      {hasOffers && <ActiveOffers count={activeOffers} />}
    </Page>
  );
}

/**
 * Reads the route's params itself, so the views need not pass them down.
 */
function OfferButton() {
  const { t } = useTranslation();
  const { navigate } = useNavigation();
  const person = useParams<'Certification'>();
  return (
    <HeroButton
      label={t('certification.referenceOfferButton')}
      onPress={() => navigate('OpportunityTypeSelect', person)}
    />
  );
}

/**
 * Opens the charter without a familyId, which gives its overview.
 */
function CharterButton({ label }: { label: string }) {
  const { navigate } = useNavigation();
  return <OutlineButton label={label} onPress={() => navigate('Charte')} style={styles.second} />;
}

interface StateCardProps {
  icon: string;
  tone: SwatchTone;
  title: string;
  /**
   * Null or an empty string leaves out the second line of the card.
   */
  children: string | null;
}

function StateCard({ icon, tone, title, children }: StateCardProps) {
  const { palette } = useAube();
  // The card knows two backgrounds: a tone other than red gets amber here, while the badge takes
  // the tone as it is.
  const colors = tone === 'red' ? palette.red : palette.amber;
  return (
    <GlassCard pad={[20, 18]} style={[styles.state, { backgroundColor: colors.bg }]}>
      <IconBadge d={icon} tone={tone} size={52} />
      <View style={styles.texts}>
        <AText w={700} size="heading">
          {title}
        </AText>
        {children ? <AText size="body">{children}</AText> : null}
      </View>
    </GlassCard>
  );
}

const Note = ({ children }: { children: string }) => (
  <GlassCard>
    <AText size="body">{children}</AText>
  </GlassCard>
);

const styles = StyleSheet.create({
  second: { marginTop: 10 },
  charter: { marginTop: 18 },
  state: { flexDirection: 'row', alignItems: 'center', gap: 16 },
  texts: { flex: 1, gap: 4 },
});
