/*
 * Draws the sheet of one article: a scrolling body made of parts, and a foot that stays in place
 * with one action. The pills, choices and contents return null when the article has nothing for
 * them, so the body simply lists them. The foot depends on how the shop was opened: with
 * linkArticleFor in the params it links the article, otherwise it adds it to the cart and closes.
 * Reviews don't come with the article and are fetched once the sheet stands.
 */
import { useEffect, useState } from 'react';
import { ActivityIndicator, Animated, ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import {
  type ArticleReviews,
  getArticleReviews,
  type PublicBoutiqueArticle,
  type PublicBoutiqueBusiness,
} from '@/api/shop';
import { useTranslation } from '@/i18n/I18nProvider';
import { useBackKey } from '@/navigation/useBackKey';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { parseCommaList } from '@/services/catalogue/commaList';
import { promoPriceOf } from '@/services/shop/cart';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { useSlide } from '@/ui/motion';
import { Notice } from '@/ui/notices';
import { Press } from '@/ui/press';
import { showAnswer } from '@/ui/showAnswer';
import { AText } from '@/ui/text';
import { unitLabel } from '@/ui/unitLabel';
import { useAmountFormat } from '@/ui/useAmountFormat';
import { Veil } from '@/ui/Veil';
import { CollapsibleReviewsList } from '../CollapsibleReviewsList';
import { GOLD } from '../Reviewer';
import { ArticlePhoto, LookButton, LookCard, LookText, PartLabel, useLook } from './look';
import { ReviewCard } from './ReviewCard';
import { useLinkArticle } from './useLinkArticle';
import { useLinkedQuote } from './useLinkedQuote';

interface ArticleSheetProps {
  article: PublicBoutiqueArticle;
  business: PublicBoutiqueBusiness;
  /**
   * Gets the article without a quantity, once for each press on the foot's button.
   */
  onAdd: (article: PublicBoutiqueArticle) => void;
  /**
   * Called by the veil, the arrow on the photo, the back key and after adding to the cart; the
   * hooks for linking and for the quote are handed it too.
   */
  onClose: () => void;
}

/**
 * All about one article. It lies on the shop's own screen, not over the whole app: whatever opens from it covers it,
 * and it is as it was afterwards.
 */
export function ArticleSheet({ article, business, onAdd, onClose }: ArticleSheetProps) {
  const { t } = useTranslation();
  const look = useLook();
  // The sheet starts 28 below the top inset, so a strip of the veil stays in reach to close it: an
  // inset of 47 gives a margin of 75. The foot adds the bottom inset to its own 16, which keeps
  // the button clear of the system's bar.
  const { top, bottom } = useSafeAreaInsets();
  // Goes into translateY, which moves what is drawn without a new layout of the sheet's content.
  const offset = useSlide(true, 600);
  // Decides the foot: when it is set, the article can be linked but not put into the cart from
  // here.
  const { linkArticleFor } = useParams<'Boutique'>();
  // Called even when there is nothing to link, as a hook can't stand behind a condition; its
  // error, busy and link are read only in the linking foot.
  const linking = useLinkArticle(business, article, onClose);
  useBackKey(onClose);
  return (
    <View style={StyleSheet.absoluteFill} accessibilityViewIsModal>
      <Veil color="rgba(0, 0, 0, 0.5)" onPress={onClose} />
      <Animated.View
        style={[
          styles.sheet,
          { marginTop: top + 28, backgroundColor: look.bg, transform: [{ translateY: offset }] },
        ]}
      >
        <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={{ padding: 16, gap: 14 }}>
          <Heading article={article} onClose={onClose} />
          <Pills article={article} />
          {article.description ? (
            <LookCard style={{ gap: 6 }}>
              <PartLabel>{t('boutique.detailDescription')}</PartLabel>
              <LookText size="body" style={{ lineHeight: 23 }}>
                {article.description}
              </LookText>
            </LookCard>
          ) : null}
          {article.linkedQuoteId ? (
            <LinkedQuote article={article} business={business} onClose={onClose} />
          ) : null}
          <Choices article={article} />
          <Contents article={article} />
          <Reviews articleId={article.id} />
        </ScrollView>
        <View style={{ padding: 16, paddingBottom: bottom + 16 }}>
          {linkArticleFor ? (
            <>
              {linking.error && <Notice>{linking.error}</Notice>}
              <LookButton
                main
                large
                label={t('reappro.linkThisArticleButton')}
                loading={linking.busy}
                onPress={linking.link}
              />
            </>
          ) : (
            <LookButton
              main
              large
              label={t('boutique.addToCart')}
              disabled={article.outOfStock === true}
              onPress={() => {
                onAdd(article);
                onClose();
              }}
            />
          )}
        </View>
      </Animated.View>
    </View>
  );
}

function Heading({ article, onClose }: Pick<ArticleSheetProps, 'article' | 'onClose'>) {
  const { t } = useTranslation();
  const format = useAmountFormat();
  // null means no promotion. The price is tested against null and with ??, not for truth, so a
  // promotion at 0 would still count. With 15 000 as the usual price and 12 000 as the promotion,
  // the first is struck through above and the second drawn large.
  const promoPrice = promoPriceOf(article);
  // Without a rating this is 0 or NaN, and neither is above 0, so the line with the star stays
  // away; 4.25 given as text works like the number.
  const rating = Number(article.averageRating);
  return (
    <>
      <View style={styles.picture}>
        <ArticlePhoto article={article} letterSize={84} />
        <Press label="Fermer" hitSlop={8} onPress={onClose} style={styles.close}>
          <Icon d={icons.down} color="#14231E" size={22} stroke={2.2} />
        </Press>
      </View>
      <View style={styles.heading}>
        <View style={{ flex: 1, gap: 2 }}>
          <LookText w={700} size="header" accessibilityRole="header">
            {article.name}
          </LookText>
          {rating > 0 && (
            <LookText size="message" tone="muted">
              <AText style={{ color: GOLD }}>★</AText>
              <LookText w={700}>{` ${rating.toFixed(1)}`}</LookText>
              {` · ${article.reviewCount} ${t('boutique.reviews')}`}
            </LookText>
          )}
        </View>
        <View style={{ alignItems: 'flex-end', maxWidth: '50%' }}>
          {promoPrice !== null && (
            <LookText size="detail" tone="muted" style={{ textDecorationLine: 'line-through' }}>
              {format(article.selling_price)}
            </LookText>
          )}
          <LookText w={700} size="figure" tone="accent" numberOfLines={1} adjustsFontSizeToFit>
            {format(promoPrice ?? article.selling_price)}
          </LookText>
        </View>
      </View>
    </>
  );
}

/**
 * Takes a plain string, as it goes into a single text. Without colours of its own it wears the
 * look's soft pair; give bg and color together, or the letters may be hard to read on the ground
 * they get.
 */
function Pill({ children, bg, color }: { children: string; bg?: string; color?: string }) {
  const look = useLook();
  return (
    <View style={[styles.pill, { backgroundColor: bg ?? look.soft }]}>
      <AText w={600} size="detail" style={{ color: color ?? look.softInk }}>
        {children}
      </AText>
    </View>
  );
}

function Pills({ article }: Pick<ArticleSheetProps, 'article'>) {
  const { t } = useTranslation();
  const { outOfStock, promoTitle, unit_of_measure: unit } = article;
  // An empty row would still be a child of the scrolling body, whose gap of 14 would then be
  // counted twice around nothing.
  if (!outOfStock && !promoTitle && !unit) return null;
  return (
    <View style={styles.wrap}>
      {outOfStock === true && (
        <Pill bg="#FDE7E1" color="#B23A24">
          {t('boutique.outOfStock')}
        </Pill>
      )}
      {promoTitle ? (
        <Pill bg="#FFE1EE" color="#B8175E">
          {promoTitle}
        </Pill>
      ) : null}
      {unit ? <Pill>{unitLabel(unit, t)}</Pill> : null}
    </View>
  );
}

/** The quote that stands with a service: shown to everybody, or sent to whoever asks for it. */
function LinkedQuote({ article, business, onClose }: Omit<ArticleSheetProps, 'onAdd'>) {
  const { t } = useTranslation();
  const look = useLook();
  // One busy and one error serve both view and request, as only one of the two buttons is on
  // screen.
  const quote = useLinkedQuote(business, article, onClose);
  // Whatever isn't 'PUBLISHED', a missing value included, counts as private: the buyer can then
  // ask for the quote but has no button to open it.
  const isPublished = article.linkedQuoteVisibility === 'PUBLISHED';
  return (
    <LookCard style={{ gap: 12 }}>
      <View style={{ flexDirection: 'row', alignItems: 'center', gap: 12 }}>
        <View style={[styles.document, { backgroundColor: look.grad[0] }]}>
          <Icon d={icons.document} color={look.gradInk} size={20} />
        </View>
        <View style={{ flex: 1 }}>
          <LookText w={600} size="body">
            {t(isPublished ? 'boutique.quoteAvailable' : 'boutique.quotePrivate')}
          </LookText>
        </View>
      </View>
      {quote.error && (
        <AText accessibilityRole="alert" size="detail" style={{ color: look.dark ? '#FF9C8A' : '#B23A24' }}>
          {quote.error}
        </AText>
      )}
      {isPublished ? (
        <LookButton main label={t('boutique.viewQuote')} loading={quote.busy} onPress={quote.view} />
      ) : (
        <LookButton label={t('boutique.requestQuote')} loading={quote.busy} onPress={quote.request} />
      )}
    </LookCard>
  );
}

function Choices({ article }: Pick<ArticleSheetProps, 'article'>) {
  const { t } = useTranslation();
  // Label and values go through the filter together, so an article with sizes but no colours keeps
  // the right heading over its sizes. Below, the values are keyed by position, so one that stands
  // twice in the list causes no clash of keys.
  const choices = [
    { label: t('boutique.detailColors'), values: parseCommaList(article.available_colors) },
    { label: t('boutique.detailSizes'), values: parseCommaList(article.available_sizes) },
  ].filter(({ values }) => values.length > 0);
  if (choices.length === 0) return null;
  return (
    <LookCard style={{ gap: 12 }}>
      {choices.map(({ label, values }) => (
        <View key={label} style={{ gap: 8 }}>
          <PartLabel>{label}</PartLabel>
          <View style={styles.wrap}>
            {values.map((value, index) => (
              <Pill key={index}>{value}</Pill>
            ))}
          </View>
        </View>
      ))}
    </LookCard>
  );
}

/**
 * The content types that have a translated label. One that isn't listed shows its bare key, such
 * as externalContent.viewButton.AUDIO, without going through t. The lookup uses Object.hasOwn, so
 * a type named like an inherited member, 'toString' for instance, isn't taken for a listed one.
 */
const CONTENT_LABELS = {
  VIDEO: 'externalContent.viewButton.VIDEO',
  PHOTO: 'externalContent.viewButton.PHOTO',
  GALLERY: 'externalContent.viewButton.GALLERY',
  POST: 'externalContent.viewButton.POST',
  DEMO: 'externalContent.viewButton.DEMO',
  PRESENTATION: 'externalContent.viewButton.PRESENTATION',
  SOCIAL: 'externalContent.viewButton.SOCIAL',
} as const;

/** Videos, photos and posts elsewhere. */
function Contents({ article }: Pick<ArticleSheetProps, 'article'>) {
  const { t } = useTranslation();
  const look = useLook();
  const navigation = useNavigation();
  // A list that isn't there counts as an empty one, and neither leaves a row behind.
  const { externalContents = [] } = article;
  if (externalContents.length === 0) return null;
  return (
    <View style={styles.wrap}>
      {externalContents.map(({ id, url, provider, contentType }) => (
        <LookButton
          key={id}
          label={
            Object.hasOwn(CONTENT_LABELS, contentType)
              ? t(CONTENT_LABELS[contentType as keyof typeof CONTENT_LABELS])
              : `externalContent.viewButton.${contentType}`
          }
          icon={<Icon d="M8 5l11 7-11 7z" color={look.softInk} size={16} />}
          onPress={() =>
            navigation.navigate('ExternalContentBrowser', { externalContentId: id, url, provider })
          }
        />
      ))}
    </View>
  );
}

function Reviews({ articleId }: { articleId: string }) {
  const { t } = useTranslation();
  const look = useLook();
  // null means that no answer is in yet and shows the spinner. An article without reviews has an
  // answer all the same, with an empty list.
  const [answer, setAnswer] = useState<ArticleReviews | null>(null);
  // What showAnswer returns becomes the effect's cleanup: React runs it before the reviews of
  // another article are asked for, and when the sheet goes.
  useEffect(() => showAnswer(getArticleReviews(articleId), setAnswer), [articleId]);
  if (!answer) return <ActivityIndicator color={look.accent} />;
  // An errorMessage takes the place of the usual text for no reviews, and the list shows that text
  // only while it has no items. Positions will do as keys, because the list shows its items from
  // the start and grows at the end.
  return (
    <CollapsibleReviewsList
      title={t('boutique.customerReviews')}
      items={answer.reviews}
      keyExtractor={(_, index) => String(index)}
      renderItem={(review) => <ReviewCard review={review} />}
      emptyText={answer.errorMessage ?? t('boutique.noArticleReviews')}
      titleColor={look.ink}
      chevronColor={look.muted}
      moreTextColor={look.accent}
    />
  );
}

/**
 * The sheet and the picture need overflow hidden, or their content would be drawn past the rounded
 * corners. The close button measures 44, and its hitSlop of 8 on each side makes 60 to touch.
 */
const styles = StyleSheet.create({
  sheet: { flex: 1, borderTopLeftRadius: 30, borderTopRightRadius: 30, overflow: 'hidden' },
  picture: { height: 260, borderRadius: 24, overflow: 'hidden' },
  close: {
    position: 'absolute',
    left: 12,
    top: 12,
    width: 44,
    height: 44,
    borderRadius: 22,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: '#FFFFFF',
  },
  heading: { flexDirection: 'row', gap: 12, alignItems: 'flex-start' },
  wrap: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  pill: { borderRadius: 16, paddingHorizontal: 12, paddingVertical: 6 },
  document: { width: 42, height: 42, borderRadius: 14, alignItems: 'center', justifyContent: 'center' },
});
