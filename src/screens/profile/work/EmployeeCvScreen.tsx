/*
 * Shows the working life of one user: a head with three figures, the places of work as a line of
 * steps, the reviews, and the achievements if there are any. The screen makes a single request and
 * hands the reply to `Cv`, which works out the figures itself from the lists. The small functions
 * below it turn one value each into text: a rating into stars, a role into its name, two dates
 * into a period.
 */
import { StyleSheet, View } from 'react-native';
import { type CvRecord, getEmployeeCv } from '@/api/team';
import { useTranslation } from '@/i18n/I18nProvider';
import type { Translate } from '@/i18n/translate';
import { useParams } from '@/navigation/useNavigation';
import { formatMonthYear } from '@/services/dates';
import { Avatar } from '@/ui/badges';
import { EmptyList } from '@/ui/EmptyList';
import { FormFrame } from '@/ui/FormFrame';
import { AubeHeader } from '@/ui/header';
import { LoadingBars } from '@/ui/LoadingBars';
import { StatTile, StatTiles } from '@/ui/StatTile';
import { AubeScreen, GlassCard } from '@/ui/screen';
import { AText, SectionLabel } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { useReplies } from '@/ui/useReplies';
import { roleLabel } from './roleLabel';

/** Where somebody has worked, and what others say about it. */
export function EmployeeCvScreen() {
  const { userId } = useParams<'EmployeeCv'>();
  const { t } = useTranslation();
  // The key holds the user, so that one person's CV is not taken for another's.
  const { replies, loading } = useReplies(`cv:${userId}`, { cv: () => getEmployeeCv(userId) });
  // The reply is tested before `loading`, so a CV that is there stays on screen while a read is
  // still running. The notice that nothing was found is left for when there is neither.
  return (
    <AubeScreen>
      <AubeHeader title="CV" screen="EmployeeCv" />
      {replies.cv ? (
        <Cv {...replies.cv} />
      ) : loading ? (
        <LoadingBars />
      ) : (
        <EmptyList>{t('cv.notFound')}</EmptyList>
      )}
    </AubeScreen>
  );
}

function Cv({ firstName, photoUri, ...lists }: CvRecord) {
  // A reply that leaves out one of the lists is treated as if it were empty; the lengths and loops
  // below rely on that.
  const history = lists.history ?? [];
  const reviews = lists.reviews ?? [];
  const achievements = lists.achievements ?? [];
  const { t } = useTranslation();
  const { palette } = useAube();
  // Counts businesses, not periods of work: somebody who worked at one, left, came back and then
  // joined another has three steps below but a count of 2.
  const businessCount = new Set(history.map(({ business_id }) => business_id)).size;
  // Only the sum; the tile divides it, and shows a dash without reviews because 0 / 0 would read
  // 'NaN'. Ratings of 5, 4 and 4 add up to 13 and show as 4.3.
  const ratings = reviews.reduce((sum, { rating }) => sum + rating, 0);
  return (
    <FormFrame>
      <View style={styles.person}>
        <Avatar name={firstName || undefined} photoUri={photoUri} size={84} />
        <AText w={700} size="headline" style={{ marginTop: 10 }}>
          {firstName}
        </AText>
        <AText size="message" style={{ color: palette.muted }}>
          {t('cv.subtitle')}
        </AText>
      </View>
      <StatTiles>
        <StatTile
          label={t(businessCount > 1 ? 'cv.businessCountLabelPlural' : 'cv.businessCountLabel')}
          value={businessCount}
        />
        <StatTile
          label={t('cv.averageRatingLabel')}
          value={reviews.length > 0 ? (ratings / reviews.length).toFixed(1) : '—'}
        />
        <StatTile label={t('cv.reviewsReceivedLabel')} value={reviews.length} />
      </StatTiles>

      <SectionLabel>{t('cv.professionalPathTitle')}</SectionLabel>
      {history.length === 0 ? (
        <Missing>{t('cv.noPathYet')}</Missing>
      ) : (
        <GlassCard mt={6}>
          {history.map((work, index) => (
            <Step key={work.id} work={work} index={index} isLast={index === history.length - 1} />
          ))}
        </GlassCard>
      )}

      <SectionLabel>{t('cv.reviewsReceivedLabel')}</SectionLabel>
      {reviews.length === 0 && <Missing>{t('cv.noReviewsYet')}</Missing>}
      {reviews.map(({ id, business_name, rating, comment }) => (
        <GlassCard key={id} mt={8}>
          <AText w={600} size="item">
            {business_name}
          </AText>
          <AText aria-label={`${rating}/5`} size="lead" style={{ color: palette.amber.bd }}>
            {starsOf(rating)}
          </AText>
          {comment ? <AText size="message">{comment}</AText> : null}
        </GlassCard>
      ))}

      {achievements.length > 0 && <SectionLabel>{t('cv.achievementsTitle')}</SectionLabel>}
      {achievements.map(({ id, title, description }) => (
        <GlassCard key={id} mt={8}>
          <AText w={600} size="item">
            {title}
          </AText>
          {description ? <AText size="message">{description}</AText> : null}
        </GlassCard>
      ))}
    </FormFrame>
  );
}

/** Five stars, whatever the rating says. */
export function starsOf(rating: number): string {
  // Rounded first, then held between 0 and 5: 4.5 gives 5, 7 gives 5, -1 gives 0. The `|| 0`
  // catches NaN, which would pass through both limits. Without the limits, `repeat` would throw on
  // a negative count.
  const full = Math.min(5, Math.max(0, Math.round(rating) || 0));
  // Both parts add up to five, so 3 gives ★★★☆☆.
  return '★'.repeat(full) + '☆'.repeat(5 - full);
}

const Missing = ({ children }: { children: string }) => {
  const { palette } = useAube();
  return (
    <AText size="message" style={{ marginHorizontal: 26, marginTop: 4, color: palette.muted }}>
      {children}
    </AText>
  );
};

/**
 * Taken from the reply's own type, so that a change there shows up here when types are checked.
 */
type Work = CvRecord['history'][number];

/** One place of work on the line that leads through them. */
function Step({ work, index, isLast }: { work: Work; index: number; isLast: boolean }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const name = work.business_name;
  // A missing end date means that the work lasts, and colours the dot in the brand colour. The
  // last step has neither the line nor the space below, as nothing follows it.
  return (
    <View style={styles.step}>
      <View style={styles.way}>
        <View style={[styles.dot, { backgroundColor: work.ended_at ? palette.border2 : palette.brand }]} />
        {!isLast && <View style={[styles.line, { backgroundColor: palette.border }]} />}
      </View>
      <Avatar name={name} photoUri={work.logo_uri} index={index + 1} size={40} />
      <View style={{ flex: 1, paddingBottom: isLast ? 0 : 18 }}>
        <AText w={600} size="item">
          {name}
        </AText>
        <AText size="detail" style={{ color: palette.muted }}>
          {`${cvRole(work.role, t)} · ${periodOf(work)}`}
        </AText>
      </View>
    </View>
  );
}

/**
 * Two roles are settled before the general labels are asked: the owner, with a fixed French word,
 * and delivery, with a wording of the CV's own.
 */
function cvRole(role: string, t: Translate): string {
  if (role === 'OWNER') return 'Propriétaire';
  return role === 'DELIVERY' ? t('cv.roleDelivery') : roleLabel(role, t);
}

/**
 * Without an end date the text names the start alone, after 'Depuis'; otherwise both months are
 * joined by a dash.
 */
const periodOf = ({ started_at, ended_at }: Work): string =>
  ended_at
    ? `${formatMonthYear(started_at)} — ${formatMonthYear(ended_at)}`
    : `Depuis ${formatMonthYear(started_at)}`;

/**
 * The numbers of the step depend on each other. The dot starts 14 down and is 12 high, so its
 * centre is at 20, the middle of the avatar of 40. The line fills the rest of the row and runs 12
 * beyond it, which ends 2 above the dot of a row that follows directly. Change one and the others
 * have to follow.
 */
const styles = StyleSheet.create({
  person: { alignItems: 'center', marginTop: 18 },
  step: { flexDirection: 'row', gap: 12 },
  way: { width: 14, alignItems: 'center', paddingTop: 14 },
  dot: { width: 12, height: 12, borderRadius: 6 },
  line: { flex: 1, width: 2, marginTop: 4, marginBottom: -12 },
});
