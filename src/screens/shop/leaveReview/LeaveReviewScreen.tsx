/*
 * Draws one block for each subject of a purchase, and each block is sent by itself. What is typed
 * is held at screen level under a key for the subject, while a block's own useRating knows whether
 * it is done. unsent.of joins the two: it hands a block its typed values and wraps its sender, so
 * that the screen can count the sends under way. That count turns the finish button off and picks
 * the question asked on leaving.
 */
import { StyleSheet, View } from 'react-native';
import Svg, { Path } from 'react-native-svg';
import { finishReview } from '@/api/shop';
import { useTranslation } from '@/i18n/I18nProvider';
import { homeWith, useFirstPage } from '@/navigation/firstPage';
import { useAskBeforeLeaving } from '@/navigation/useAskBeforeLeaving';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { Avatar } from '@/ui/badges';
import { HeroButton, OutlineButton } from '@/ui/buttons';
import { FormFrame } from '@/ui/FormFrame';
import { Field, FieldError } from '@/ui/fields';
import { AubeHeader } from '@/ui/header';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { Press } from '@/ui/press';
import { AubeScreen, GlassCard } from '@/ui/screen';
import { Pill } from '@/ui/tags';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { GOLD } from '../Reviewer';
import { type RatingInput, useRating, useSenders, useUnsentRatings } from './useLeaveReview';

/** Rates a purchase: the business, who served, and each article. */
export function LeaveReviewScreen() {
  const { businessName, boutiqueSlug, saleId, employeeName, lines } = useParams<'LeaveReview'>();
  const { t } = useTranslation();
  const navigation = useNavigation();
  const firstPage = useFirstPage();
  const senders = useSenders();
  const unsent = useUnsentRatings();
  // The question is armed as soon as one rating differs from a blank one. A rating that was
  // accepted is set back to blank and no longer holds the buyer; one that was refused stays filled
  // in and still does. During a send the typed values are still there, so the question is asked
  // then too, in its "sending" wording.
  const mayLeave = useAskBeforeLeaving(unsent.isAnyBegun, {
    title: t('leaveReview.discardQuestion'),
    message: t(unsent.isSending ? 'leaveReview.sending' : 'leaveReview.notSent'),
    stay: t(unsent.isSending ? 'common.wait' : 'common.continue'),
    leave: t('common.discard'),
  });
  const finish = async () => {
    // A buyer who chooses to stay ends it here: nothing is finished and the navigation is left as
    // it was.
    if (!(await mayLeave())) return;
    // Not awaited, so the way home does not depend on how fast or how well this call is answered.
    void finishReview(saleId);
    navigation.reset(homeWith(firstPage));
  };
  // An article bought on several lines is rated once. The Map keeps the place of the first line
  // and the content of the last: lines a, b, a give a, b, with the name taken from the second a.
  // The ids must be unique here, since they are both the React keys and the keys of the unsent
  // ratings.
  const articles = [...new Map(lines.map((line) => [line.articleId, line])).values()];
  return (
    <AubeScreen>
      <AubeHeader title={t('leaveReview.title')} screen="LeaveReview" />
      <FormFrame>
        {boutiqueSlug && (
          <ReviewBlock
            tagged
            title={businessName}
            subtitle={t('leaveReview.business')}
            look={2}
            {...unsent.of('business', senders.ofBusiness)}
          />
        )}
        {employeeName && (
          <ReviewBlock
            title={employeeName}
            subtitle={t('leaveReview.rateEmployee', { name: employeeName })}
            look={4}
            {...unsent.of('employee', senders.ofEmployee)}
          />
        )}
        {articles.map(({ articleId, articleName }, index) => (
          <ReviewBlock
            key={articleId}
            title={articleName}
            look={index + 1}
            {...unsent.of(articleId, senders.ofArticle(articleId))}
          />
        ))}
        <OutlineButton
          label={t('leaveReview.finish')}
          disabled={unsent.isSending}
          onPress={finish}
          style={styles.finish}
        />
      </FormFrame>
    </AubeScreen>
  );
}

/** French in both languages: they become part of what the owner reads. */
const TAGS = ['Accueil', 'Qualité', 'Ponctualité', 'Prix juste', 'Propreté'];
/**
 * Indexed by the number of stars, so the order matters: a rating of 4 reads "Très bien". Index 0
 * is the state before a star is chosen.
 */
const WORDS = ['', 'Décevant', 'Moyen', 'Bien', 'Très bien', 'Excellent'];

/**
 * typed, change and send come from unsent.of; the props added here only say how the subject is
 * shown.
 */
interface ReviewBlockProps extends RatingInput {
  title: string;
  subtitle?: string;
  /** The colour of its avatar. */
  look: number;
  /**
   * Whether the tags are offered. Only the business block sets it; for the others the list of tags
   * stays empty and only the comment makes up the text.
   */
  tagged?: boolean;
}

/**
 * Once useRating says done, the thanks take the place of the stars and the form, so the same block
 * cannot be sent a second time. Until then the confirm button is off at a rating of 0: tags or a
 * comment alone are not enough to send.
 */
function ReviewBlock({ title, subtitle, look, tagged = false, ...input }: ReviewBlockProps) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const { rating, comment, tags, done, busy, error, change, confirm } = useRating(input);
  // A new tag goes to the end because the text that is sent lists tags in the order of choice.
  // With Accueil chosen, Qualité gives Accueil, Qualité; pressing Accueil again leaves Qualité
  // alone.
  const toggle = (tag: string) =>
    change({ tags: tags.includes(tag) ? tags.filter((other) => other !== tag) : [...tags, tag] });
  return (
    <GlassCard style={styles.block}>
      <Avatar name={title} index={look} size={56} />
      <AText w={700} size="item" style={styles.centred}>
        {title}
      </AText>
      {subtitle && (
        <AText size="detail" style={{ color: palette.muted }}>
          {subtitle}
        </AText>
      )}
      {done ? (
        <View style={styles.thanks}>
          <Icon d={icons.check} color={palette.brand} size={22} stroke={2.4} />
          <AText w={600} style={{ color: palette.brand }}>
            {t('leaveReview.thanks')}
          </AText>
        </View>
      ) : (
        <>
          <Stars rating={rating} onChange={(stars) => change({ rating: stars })} />
          <AText w={600} style={{ color: palette.brand }}>
            {WORDS[rating]}
          </AText>
          {tagged && (
            <View style={styles.tags}>
              {TAGS.map((tag) => (
                <Pill key={tag} label={tag} selected={tags.includes(tag)} onPress={() => toggle(tag)} />
              ))}
            </View>
          )}
          <View style={styles.whole}>
            <Field
              multiline
              label={t('leaveReview.comment')}
              value={comment}
              onChangeText={(text) => change({ comment: text })}
            />
            <FieldError>{error}</FieldError>
            <HeroButton
              label={t('common.confirm')}
              disabled={rating === 0}
              loading={busy}
              onPress={confirm}
              style={styles.confirm}
            />
          </View>
        </>
      )}
    </GlassCard>
  );
}

/**
 * Fills each star up to the rating: at 3, the first three are gold and marked as selected. A press
 * sets the star's own number, so a rating can be moved between 1 and 5 but not taken back to 0.
 */
function Stars({ rating, onChange }: { rating: number; onChange: (stars: number) => void }) {
  const { palette } = useAube();
  return (
    <View style={styles.stars}>
      {[1, 2, 3, 4, 5].map((star) => (
        <Press
          repeats
          key={star}
          label={String(star)}
          selected={star <= rating}
          onPress={() => onChange(star)}
        >
          <Svg width={48} height={48} viewBox="-3 -3 30 30">
            <Path d={icons.star} fill={star <= rating ? GOLD : palette.hairline} />
          </Svg>
        </Press>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  block: { alignItems: 'center', gap: 6 },
  centred: { textAlign: 'center' },
  thanks: { flexDirection: 'row', alignItems: 'center', gap: 8, paddingVertical: 12 },
  stars: { flexDirection: 'row', marginTop: 6 },
  tags: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', gap: 8, marginTop: 6 },
  whole: { alignSelf: 'stretch' },
  confirm: { marginTop: 14 },
  finish: { marginHorizontal: 20, marginTop: 20 },
});
