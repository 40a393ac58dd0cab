/*
 * Shows one search result as a pressable card, either for a business or for the article that
 * matched. What the candidate itself carries appears at once; address, phone, photo and price
 * follow when `useShopPage` has the shop's page, and until then a spinner stands in. All parts
 * that may be missing are dropped one by one, so a card is usable with little more than a name.
 */
import { useState } from 'react';
import { ActivityIndicator, Image, StyleSheet, View } from 'react-native';
import type { SearchCandidate } from '@/api/discovery';
import { useTranslation } from '@/i18n/I18nProvider';
import type { Translate } from '@/i18n/translate';
import { initialOf } from '@/services/initial';
import { Avatar } from '@/ui/badges';
import { formatOneDecimal } from '@/ui/format';
import { DiagonalFill } from '@/ui/gradient';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { Press } from '@/ui/press';
import { GlassCard } from '@/ui/screen';
import { Tag } from '@/ui/tags';
import { AText, ItemName } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { useAmountFormat } from '@/ui/useAmountFormat';
import { ratingText } from './candidates';
import { type ShopPages, useShopPage } from './shopPages';

interface ResultCardProps {
  candidate: SearchCandidate;
  /**
   * Handed to `useShopPage` together with the candidate's slug.
   */
  pages: ShopPages;
  onPress: (candidate: SearchCandidate) => void;
  /** Also under an article: whether its shop is open, how far away and how well liked it is. */
  tellsOfShop?: boolean;
}

/** A business that a search has found, by one of its articles where that is what fits. */
export function ResultCard(card: ResultCardProps) {
  return card.candidate.matchedArticleId ? <ArticleResultCard {...card} /> : <BusinessResultCard {...card} />;
}

export function BusinessResultCard({ candidate, pages, onPress }: ResultCardProps) {
  const { t } = useTranslation();
  const { palette } = useAube();
  // Undefined while the shop is being read, which is what keeps the spinner turning. The optional
  // chaining below covers that time.
  const page = useShopPage(pages, candidate.boutiqueSlug);
  const shop = page?.business;
  // A missing part takes its comma with it: a shop with only a city shows just the city. With
  // neither, the text is empty and the row is left out.
  const address = [shop?.address, shop?.city].filter(Boolean).join(', ');
  return (
    <Press label={candidate.businessName} onPress={() => onPress(candidate)}>
      <GlassCard mt={10} style={styles.card}>
        <Avatar name={candidate.businessName} photoUri={shop?.logoUri} />
        <View style={styles.texts}>
          <View style={styles.line}>
            <ItemName w={600} size="item" style={styles.name}>
              {candidate.businessName}
            </ItemName>
            <OpenTag candidate={candidate} />
          </View>
          <AText size="detail" style={{ color: palette.muted }}>
            {[ratingText(candidate), distanceText(candidate, t)].filter(Boolean).join(' · ')}
          </AText>
          {page === undefined && <Reading />}
          {address ? <Detail icon={icons.pin} text={address} /> : null}
          {shop?.phone ? <Detail icon={icons.call} text={shop.phone} /> : null}
          <AText w={600} size="detail" style={{ color: palette.brand, marginTop: 4 }}>
            {`${t('reappro.openShopHint')} →`}
          </AText>
        </View>
      </GlassCard>
    </Press>
  );
}

function distanceText({ distanceKm }: SearchCandidate, t: Translate): string | null {
  const km = formatOneDecimal(distanceKm);
  // Without a figure this is falsy and the callers filter it out, so no separator is left alone.
  // `km` is text, so a distance of zero still counts as known.
  return km && t('reappro.distanceKm', { km });
}

function OpenTag({ candidate: { isOpenNow } }: { candidate: SearchCandidate }) {
  const { t } = useTranslation();
  // Unknown hours get no tag, as "closed" would be a guess. The filter for open shops agrees: it
  // drops only a plain `false`.
  if (isOpenNow === null || isOpenNow === undefined) return null;
  return isOpenNow ? (
    <Tag label={t('reappro.openNow')} tone="green" />
  ) : (
    <Tag label={t('reappro.closedNow')} tone="grey" />
  );
}

/** While the shop behind a card is read. */
function Reading() {
  const { palette } = useAube();
  return <ActivityIndicator size="small" color={palette.muted} style={{ alignSelf: 'flex-start' }} />;
}

function Detail({ icon, text }: { icon: string; text: string }) {
  const { palette } = useAube();
  return (
    <View style={styles.line}>
      <Icon d={icon} size={14} color={palette.muted} />
      <AText size="detail" numberOfLines={1} style={{ color: palette.muted, flexShrink: 1 }}>
        {text}
      </AText>
    </View>
  );
}

/** Behind an article without a photo, by the length of its shop's name. */
const GRADIENTS = [
  ['#FFD3B8', '#E58A5E'],
  ['#BDEBD6', '#2BB58F'],
  ['#D9E4FF', '#7C9BE0'],
  ['#FFE9A8', '#E0A93B'],
  ['#FBD3CB', '#C8452D'],
  ['#EADFFB', '#8C6FD6'],
] as const;

export function ArticleResultCard({ candidate, pages, onPress, tellsOfShop }: ResultCardProps) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const format = useAmountFormat();
  // Price, photo and promotion come from this page, not from the candidate.
  const shop = useShopPage(pages, candidate.boutiqueSlug);
  // The currency is missing until the page is read, but so is the article, and without it no price
  // is formatted.
  const priceOf = (amount: number) => format(amount, shop?.business.currency);
  // May find nothing even on a page that has been read; the card then stays without price and
  // photo.
  const article = shop?.articles.find(({ id }) => id === candidate.matchedArticleId);
  // The name that came with the search goes first, so that the title is there before the page.
  const name = candidate.matchedArticleName ?? article?.name ?? '';
  const selling = article && Number(article.selling_price);
  // `Number` gives NaN for undefined and 0 for null, and `||` turns both into null. A promotion
  // price of 0 therefore counts as no promotion.
  const promotion = Number(article?.promoPrice) || null;
  // Compared with undefined rather than tested for truth, so that a selling price of 0 is still
  // shown. False without an article.
  const price = selling !== undefined && priceOf(promotion ?? selling);
  // Only set beside a promotion: selling at 2000 with a promotion at 1500 gives 1500 as `price`
  // and 2000 as `usual`, struck through. Without one, 2000 is the price and this is false. The `!`
  // holds because `price` is false whenever `selling` is undefined.
  const usual = price && promotion !== null && priceOf(selling!);
  // NaN without an article or a rating. NaN > 0 is false, so the stars are left out, and past that
  // test `article` is sure to exist.
  const rating = Number(article?.averageRating);
  // One line, two meanings: distance and stars of the shop if the card is to tell of it, otherwise
  // the stars of the article, such as "★ 4.5 (12)".
  const about = tellsOfShop
    ? [distanceText(candidate, t), ratingText(candidate)].filter(Boolean).join(' · ')
    : rating > 0 && `★ ${rating.toFixed(1)} (${article!.reviewCount})`;
  // Read out as part of the card's label, where a struck-through price couldn't be told from the
  // valid one.
  const cost = usual ? t('common.insteadOf', { price: price as string, usual }) : price;
  return (
    <Press
      label={[name, candidate.businessName, cost].filter(Boolean).join(', ')}
      onPress={() => onPress(candidate)}
    >
      <GlassCard mt={10} style={styles.card}>
        <View style={styles.picture}>
          <ArticlePhoto name={name} seller={candidate.businessName} uri={article?.photo_uri} />
          {article?.promoTitle ? (
            <View style={[styles.badge, styles.atTop, { backgroundColor: palette.red.bg }]}>
              <AText w={600} size="small" style={{ color: palette.red.accent }}>
                {`${article.promoType === 'SPECIAL_SALE' ? '🛍️' : '🏷️'} Promo`}
              </AText>
            </View>
          ) : null}
        </View>
        <View style={styles.texts}>
          <ItemName w={600} size="item">
            {name}
          </ItemName>
          <View style={styles.line}>
            <AText size="detail" numberOfLines={1} style={[styles.name, { color: palette.muted }]}>
              {t('reappro.atSupplier', { name: shop?.business.name ?? candidate.businessName })}
            </AText>
            {tellsOfShop && <OpenTag candidate={candidate} />}
          </View>
          {price && (
            <View style={styles.line}>
              <AText w={700} size="item" style={{ color: palette.brand }}>
                {price}
              </AText>
              {usual && (
                <AText size="detail" style={{ color: palette.muted, textDecorationLine: 'line-through' }}>
                  {usual}
                </AText>
              )}
            </View>
          )}
          {shop === undefined && <Reading />}
          {about && (
            <AText size="detail" style={{ color: palette.muted }}>
              {about}
            </AText>
          )}
          <AText w={600} size="detail" style={{ color: palette.brand }}>
            {`${t('reappro.viewFullDetailHint')} →`}
          </AText>
        </View>
      </GlassCard>
    </Press>
  );
}

function ArticlePhoto({ name, seller, uri }: { name: string; seller: string; uri?: string | null }) {
  // Set when the image can't be loaded; the card then changes to the coloured tile with the
  // initial, as if there were no photo.
  const [failed, setFailed] = useState(false);
  if (uri && !failed) {
    return (
      <Image source={{ uri }} resizeMethod="resize" onError={() => setFailed(true)} style={styles.photo} />
    );
  }
  // The remainder stays within the list, so the `!` holds. A seller named "Chez Afi" has 8
  // characters, 8 % 6 = 2, and gets the third pair. All articles of one shop share their colours
  // this way, and they stay the same at each render.
  const colors = GRADIENTS[seller.length % GRADIENTS.length]!;
  return (
    <View style={styles.photo}>
      <DiagonalFill colors={colors} flat={colors[1]} />
      <AText w={700} allowFontScaling={false} style={styles.letter}>
        {initialOf(name)}
      </AText>
    </View>
  );
}

/**
 * `picture` and `photo` have the same size, so the badge, placed absolutely in `picture`, lies on
 * the photo's corner. `flexShrink` on `name` lets a long name give way to the tag beside it.
 */
const styles = StyleSheet.create({
  card: { flexDirection: 'row', gap: 14, alignItems: 'center' },
  texts: { flex: 1, gap: 2 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  name: { flexShrink: 1 },
  picture: { width: 84, height: 84 },
  photo: {
    width: 84,
    height: 84,
    borderRadius: 20,
    overflow: 'hidden',
    alignItems: 'center',
    justifyContent: 'center',
  },
  letter: { fontSize: 34, color: '#FFFFFF' },
  badge: { position: 'absolute', left: 4, borderRadius: 10, paddingHorizontal: 6, paddingVertical: 2 },
  atTop: { top: 4 },
});
