/*
 * Shows an owner the reviews of the business, its articles and its employees, and lets them reply.
 * One hook feeds it all: it holds the three lists and the drafts of the replies, by review id. A
 * list that could not be read is null, and a single null is enough to hide the summary and the
 * count. A reply goes from the composer through the card to the hook, which already has its text;
 * the composer itself only knows whether a send is under way.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { ReceivedReview } from '@/api/reviews';
import { useTranslation } from '@/i18n/I18nProvider';
import { Avatar } from '@/ui/badges';
import { OutlineButton } from '@/ui/buttons';
import { FormFrame } from '@/ui/FormFrame';
import { FieldInput } from '@/ui/fields';
import { AubeHeader } from '@/ui/header';
import { LoadingBars } from '@/ui/LoadingBars';
import { Notice } from '@/ui/notices';
import { Press } from '@/ui/press';
import { AubeScreen, GlassCard } from '@/ui/screen';
import { FilterChip, FilterRow } from '@/ui/tags';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { useSubmission } from '@/ui/useSubmission';
import { CollapsibleReviewsList } from '../CollapsibleReviewsList';
import { GOLD, Stars } from '../Reviewer';
import { awaitsReply, summarise } from './reviewSummary';
import {
  type ReceivedReviews,
  type ReviewSection,
  type Reviews,
  useReceivedReviews,
} from './useReceivedReviews';

/** What buyers say, for the owner to read and answer. */
export function ReviewsManagementScreen() {
  const { t } = useTranslation();
  const received = useReceivedReviews();
  // Loading bars stand for no result at all. A list that failed is still a result, with null in
  // its section, so it leads to Received and its retry button.
  const { reviews } = received;
  return (
    <AubeScreen>
      <AubeHeader title={t('reviewsManagement.title')} screen="ReviewsManagement" />
      {reviews ? <Received reviews={reviews} received={received} /> : <LoadingBars />}
    </AubeScreen>
  );
}

/**
 * reviews comes apart from received because the screen has already ruled out that it is missing;
 * read from received, it would have to be checked again.
 */
function Received({ reviews, received }: { reviews: Reviews; received: ReceivedReviews }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const [onlyOpen, setOnlyOpen] = useState(false);
  // The literal keys serve twice, to pick the section's data and to build its translated title,
  // which is why they are const. Only the articles say so when there are none.
  const sections = [
    { key: 'ofBusiness', emptyText: undefined },
    { key: 'ofArticles', emptyText: t('reviewsManagement.none') },
    { key: 'ofEmployees', emptyText: undefined },
  ] as const;
  // null means that a list could not be read, an empty array that it was read and holds nothing.
  // The lines below depend on that difference.
  const all = sections.map(({ key }) => reviews[key].reviews);
  const known = all.flatMap((list) => list ?? []);
  // Figures over part of the lists would pass for the whole, so they wait until no list is null.
  // With 3 reviews, null and 5 reviews, known holds 8, but neither the summary nor the number is
  // shown.
  const isWhole = !all.includes(null);
  // Places a single retry button under the last section that failed: if the first and third did,
  // that is index 2. With no failure it is -1, which matches no section.
  const lastFailed = all.lastIndexOf(null);
  return (
    <FormFrame>
      {isWhole && <Summary reviews={known} />}
      <FilterRow>
        <FilterChip label="Tous" selected={!onlyOpen} onPress={() => setOnlyOpen(false)} />
        <FilterChip
          label={isWhole ? `À répondre · ${known.filter(awaitsReply).length}` : 'À répondre'}
          selected={onlyOpen}
          onPress={() => setOnlyOpen(true)}
        />
      </FilterRow>
      {sections.map(({ key, emptyText }, index) => (
        <View key={key} style={styles.section}>
          <CollapsibleReviewsList
            title={t(`reviewsManagement.${key}`)}
            items={shownOf(reviews[key], onlyOpen)}
            keyExtractor={({ id }) => id}
            renderItem={(review) => <ReviewCard review={review} received={received} />}
            emptyText={reviews[key].reviews ? emptyText : undefined}
            titleColor={palette.ink}
            chevronColor={palette.muted}
            moreTextColor={palette.brand}
          />
          {!reviews[key].reviews && <Notice>{reviews[key].errorMessage ?? t('common.error')}</Notice>}
          {index === lastFailed && (
            <OutlineButton label={t('common.retry')} onPress={received.retry} style={styles.retry} />
          )}
        </View>
      ))}
    </FormFrame>
  );
}

/**
 * A failed list gives no cards, and its section then shows a notice instead. The filter uses the
 * same test as the number on the chip, so the two agree.
 */
const shownOf = ({ reviews }: ReviewSection, onlyOpen: boolean): ReceivedReview[] =>
  (reviews ?? []).filter((review) => !onlyOpen || awaitsReply(review));

/**
 * Drawn only when all three lists were read. share is taken as a fraction of the whole: 0.25 makes
 * a bar of 25% of its track.
 */
function Summary({ reviews }: { reviews: ReceivedReview[] }) {
  const { palette } = useAube();
  const { average, total, shares } = summarise(reviews);
  return (
    <GlassCard style={styles.summary}>
      <View style={styles.average}>
        <AText w={700} style={styles.figure}>
          {average}
        </AText>
        <AText style={{ color: GOLD }}>★★★★★</AText>
        <AText size="detail" style={{ color: palette.muted }}>{`${total} avis`}</AText>
      </View>
      <View style={styles.fill}>
        {shares.map(({ stars, share }) => (
          <View key={stars} style={styles.share}>
            <AText size="caption" style={{ width: 12, color: palette.muted }}>
              {stars}
            </AText>
            <View style={[styles.track, { backgroundColor: palette.hairline }]}>
              <View style={[styles.bar, { width: `${share * 100}%`, backgroundColor: palette.brand }]} />
            </View>
          </View>
        ))}
      </View>
    </GlassCard>
  );
}

/**
 * A review that has a reply shows it in place of the composer, so an answer cannot be written
 * twice or changed from here.
 */
function ReviewCard({ review, received }: { review: ReceivedReview; received: ReceivedReviews }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  // A name made of spaces counts as none: the card then reads "Client anonyme" in the muted colour
  // and the avatar gets null.
  const name = review.reviewer_name?.trim();
  // An article's name goes before an employee's. A review with neither, such as one of the
  // business itself, has no second line.
  const subject = review.article_name || review.employee_name;
  return (
    <GlassCard mt={10} style={styles.card}>
      <View style={styles.head}>
        <Avatar name={name || null} index={review.rating} size={40} />
        <View style={styles.fill}>
          <AText w={600} numberOfLines={1} style={!name && { color: palette.muted }}>
            {name || 'Client anonyme'}
          </AText>
          {subject && (
            <AText size="detail" numberOfLines={1} style={{ color: palette.muted }}>
              {subject}
            </AText>
          )}
        </View>
        <Stars rating={review.rating} emptyColor={palette.hairline} />
      </View>
      {review.comment ? <AText>{review.comment}</AText> : null}
      {review.owner_reply ? (
        <View style={[styles.reply, { backgroundColor: palette.brandSoft }]}>
          <AText w={700} size="caption" style={{ color: palette.brand }}>
            {t('reviewsManagement.yourReplyLabel').toUpperCase()}
          </AText>
          <AText>{review.owner_reply}</AText>
        </View>
      ) : (
        <Composer
          text={received.drafts[review.id] ?? ''}
          onType={(text) => received.write(review.id, text)}
          onSend={() => received.answer(review.id)}
        />
      )}
    </GlassCard>
  );
}

/**
 * onSend takes no text: the reply is sent by review id, from the draft that onType has kept up to
 * date. Text and draft must therefore stay the same thing.
 */
interface ComposerProps {
  text: string;
  onType: (text: string) => void;
  onSend: () => Promise<void>;
}

function Composer({ text, onType, onSend }: ComposerProps) {
  const { t } = useTranslation();
  const { palette } = useAube();
  // Each composer has a submission of its own, so sending one reply does not turn off the buttons
  // of the other cards.
  const { submit, busy } = useSubmission();
  // One flag both blocks the press and picks the colours. Two spaces leave the button off; "Merci"
  // turns it on until the send begins.
  const disabled = text.trim() === '' || busy;
  return (
    <View style={styles.composer}>
      <View style={styles.fill}>
        <FieldInput
          multiline
          aria-label={t('reviewsManagement.replyPlaceholder')}
          placeholder={t('reviewsManagement.replyPlaceholder')}
          value={text}
          onChangeText={onType}
        />
      </View>
      <Press
        label={t('reviewsManagement.send')}
        aria-busy={busy}
        disabled={disabled}
        onPress={() => submit(onSend)}
        style={[styles.send, { backgroundColor: disabled ? palette.heroOff.bg : palette.brand }]}
      >
        <AText w={600} size="detail" style={{ color: disabled ? palette.heroOff.fg : palette.bg }}>
          {busy ? '…' : t('reviewsManagement.send')}
        </AText>
      </Press>
    </View>
  );
}

/**
 * fill takes the width its neighbours leave, for the bars, the name and the reply field alike. The
 * track hides what overflows, so a bar keeps within its rounded ends.
 */
const styles = StyleSheet.create({
  fill: { flex: 1 },
  retry: { marginTop: 12, marginHorizontal: 20 },
  section: { marginHorizontal: 20, marginTop: 8 },
  summary: { flexDirection: 'row', alignItems: 'center', gap: 20 },
  average: { alignItems: 'center' },
  figure: { fontSize: 38 },
  share: { flexDirection: 'row', alignItems: 'center', gap: 8, paddingVertical: 3 },
  track: { flex: 1, height: 7, borderRadius: 4, overflow: 'hidden' },
  bar: { height: 7, borderRadius: 4 },
  card: { marginHorizontal: 0, gap: 10 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  reply: { borderRadius: 14, padding: 12, gap: 4 },
  composer: { flexDirection: 'row', alignItems: 'flex-end', gap: 8 },
  send: { minHeight: 48, borderRadius: 24, paddingHorizontal: 18, justifyContent: 'center' },
});
