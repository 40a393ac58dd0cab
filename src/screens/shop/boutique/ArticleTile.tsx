/*
 * Draws an article as a tile whose size is settled before its content is. useTileSize works out
 * one width and height from the articles and the phone's font scale; ArticleTile fills that space
 * with a plain square first and hands over to DrawnTile when its deferred props arrive. The line
 * heights in the styles and the sum in useTileSize use the same constants and must go on doing so,
 * or the text no longer fits its tile.
 */
import { memo, useDeferredValue } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import type { PublicBoutiqueArticle } from '@/api/shop';
import { useTranslation } from '@/i18n/I18nProvider';
import { priceOf } from '@/services/shop/cart';
import { Glyph } from '@/ui/glyph';
import { Press } from '@/ui/press';
import { AText, ItemName, MAX_FONT_SCALE } from '@/ui/text';
import { useAmountFormat } from '@/ui/useAmountFormat';
import { GOLD } from '../Reviewer';
import { ArticlePhoto, LookText, useLook } from './look';
import { PINK } from './ShopFront';
import { promoSign } from './ShopStrips';

/**
 * The line heights that the name and the rating are given when drawn, before the font scale.
 */
const NAME_LINE = 19;
const RATING_LINE = 16;
/**
 * Room that doesn't grow with the letters; the 6 above the name comes out of it.
 */
const AROUND_TEXT = 20;
/** Two rows, with which the shop opens: they don't wait. */
export const FIRST_TILES = 6;

/** All tiles of a shop have one size: a list of thousands then knows where each stands without measuring it. */
export function useTileSize(articles: readonly PublicBoutiqueArticle[], width: number) {
  const { fontScale } = useWindowDimensions();
  // One rated article is enough to give every tile the rating's line, as they must share a height.
  const isRated = articles.some(({ averageRating }) => Number(averageRating) > 0);
  // Letters above the normal size get room for a second line of the name.
  const text = NAME_LINE * (fontScale > 1 ? 2 : 1) + (isRated ? RATING_LINE : 0);
  // The picture is a square, so its height is the width. At 160 wide, scale 1 and with ratings:
  // 160 + 20 + (19 + 16) = 215. At scale 1.2, if the maximum allows it: 160 + 20 + (38 + 16) * 1.2
  // = 244.8, rounded up to 245 so that the text loses nothing.
  return { width, height: Math.ceil(width + AROUND_TEXT + text * Math.min(fontScale, MAX_FONT_SCALE)) };
}

interface ArticleTileProps {
  article: PublicBoutiqueArticle;
  /** Among the tiles shown. */
  position: number;
  width: number;
  height: number;
  /** How many of it are in the cart. */
  quantity: number;
  favorited: boolean;
  /**
   * These three should stay the same functions from draw to draw: memo compares them by identity,
   * and a new one would draw the tile again.
   */
  onOpen: (article: PublicBoutiqueArticle) => void;
  onAdd: (article: PublicBoutiqueArticle) => void;
  onFavorite: (articleId: string) => void;
}

/**
 * One article on the shelves. It is drawn when there is time: a finger that scrolls and a letter in the search go
 * first. Memoized, as each change of the cart would otherwise draw all tiles in view again.
 */
export const ArticleTile = memo(function ArticleTile(tile: ArticleTileProps) {
  const look = useLook();
  // The second argument counts on the first draw only: position 5 gets its props at once, position
  // 6 gets null and so the plain square. On later changes the tile goes on showing its former
  // props until React gets to the new ones.
  const drawn = useDeferredValue(tile, tile.position < FIRST_TILES ? tile : null);
  if (drawn) return <DrawnTile {...drawn} />;
  // Square and margin add up to the full tile, as 160 + 55 = 215, so nothing moves when the
  // content comes.
  const { width, height } = tile;
  return (
    <View
      style={[
        styles.picture,
        { width, height: width, marginBottom: height - width, backgroundColor: look.hair },
      ]}
    />
  );
});

function DrawnTile(tile: ArticleTileProps) {
  const { article, position, width, height, quantity, favorited } = tile;
  const { t } = useTranslation();
  const format = useAmountFormat();
  const look = useLook();
  // A missing flag counts as in stock.
  const soldOut = article.outOfStock === true;
  const price = format(priceOf(article));
  // Parts that don't apply are false and are filtered out, so a tile in stock with two in the cart
  // reads as name, price and × 2. A screen reader learns of the quantity and of sold-out goods
  // from this label.
  const label = [article.name, price, soldOut && t('boutique.outOfStock'), quantity > 0 && `× ${quantity}`];
  // Placed in one of two ways. On a sold-out tile it lies under the pale cover and can't be
  // pressed; otherwise it has a Press of its own beside the tile's, not inside it, so that
  // touching it doesn't open the article.
  const heart = <Glyph name="heart" size={16} color={favorited ? PINK : '#A9A9B2'} />;
  return (
    <View style={{ width, height }}>
      <Press
        label={label.filter(Boolean).join(', ')}
        disabled={soldOut}
        onPress={() => tile.onOpen(article)}
        onLongPress={() => tile.onAdd(article)}
      >
        <View style={[styles.picture, { width, height: width }]}>
          <ArticlePhoto article={article} position={position} letterSize={34} />
          {article.promoTitle ? (
            <View style={styles.promotion}>
              <AText w={700} style={[styles.badgeText, { fontSize: 11 }]} allowFontScaling={false}>
                {`${promoSign(article.promoType)} Promo`}
              </AText>
            </View>
          ) : null}
          <AText
            w={600}
            numberOfLines={1}
            adjustsFontSizeToFit
            style={[styles.badgeText, styles.price, { maxWidth: width - (quantity > 0 ? 42 : 12) }]}
          >
            {price}
          </AText>
          {soldOut && <View style={styles.heart}>{heart}</View>}
          {soldOut && (
            <View style={[StyleSheet.absoluteFill, styles.center]}>
              <View style={[StyleSheet.absoluteFill, { backgroundColor: look.bg, opacity: 0.75 }]} />
              <LookText w={700} size="message" tone="muted">
                {t('boutique.outOfStock')}
              </LookText>
            </View>
          )}
          {quantity > 0 && (
            <View style={[styles.quantity, { backgroundColor: look.accent }]}>
              <AText w={700} style={[styles.badgeText, look.dark && { color: look.bg }]}>
                {quantity}
              </AText>
            </View>
          )}
        </View>
        <ItemName w={600} size="detail" style={[styles.name, { color: look.ink }]}>
          {article.name}
        </ItemName>
        {Number(article.averageRating) > 0 && (
          <LookText size="small" tone="muted" numberOfLines={1} style={{ lineHeight: RATING_LINE }}>
            <AText style={{ color: GOLD }}>★</AText>
            {` ${Number(article.averageRating).toFixed(1)} (${article.reviewCount})`}
          </LookText>
        )}
      </Press>
      {!soldOut && (
        <Press
          label={`${t('boutique.favorite')}, ${article.name}`}
          selected={favorited}
          hitSlop={7}
          onPress={() => tile.onFavorite(article.id)}
          style={styles.heart}
        >
          {heart}
        </Press>
      )}
    </View>
  );
}

/**
 * The badges' measures are counted elsewhere too. The price may be as wide as the tile less 12,
 * its 6 on both sides; with a quantity it is less 42: 6 at the left, 6 between them, 24 for the
 * quantity and 6 at the right. The heart's 30 with a hitSlop of 7 on each side makes 44 to touch.
 */
const styles = StyleSheet.create({
  center: { alignItems: 'center', justifyContent: 'center' },
  picture: { borderRadius: 18, overflow: 'hidden' },
  name: { marginTop: 6, lineHeight: NAME_LINE },
  badgeText: { fontSize: 12, color: '#FFFFFF' },
  promotion: {
    position: 'absolute',
    left: 6,
    top: 6,
    borderRadius: 10,
    paddingHorizontal: 5,
    paddingVertical: 2,
    backgroundColor: '#E0337A',
  },
  price: {
    position: 'absolute',
    left: 6,
    bottom: 6,
    borderRadius: 12,
    paddingHorizontal: 8,
    paddingVertical: 3,
    overflow: 'hidden',
    backgroundColor: 'rgba(14, 11, 26, 0.72)',
  },
  quantity: {
    position: 'absolute',
    right: 6,
    bottom: 6,
    minWidth: 24,
    height: 24,
    borderRadius: 12,
    paddingHorizontal: 5,
    alignItems: 'center',
    justifyContent: 'center',
  },
  heart: {
    position: 'absolute',
    right: 5,
    top: 5,
    width: 30,
    height: 30,
    borderRadius: 15,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: '#FFFFFF',
  },
});
