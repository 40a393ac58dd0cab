/*
 * Draws the favourites of the search screen in two halves that the caller puts together.
 * FavoriteHeads goes into the header of the list and shows the marked businesses as a sideways
 * strip, followed by the head of the articles; FavoriteArticle is one row of that list. Which
 * section is open belongs to the caller, and a press on a head just reports its name.
 */
import { ScrollView, StyleSheet, View } from 'react-native';
import type { Favorites } from '@/api/discovery';
import { useTranslation } from '@/i18n/I18nProvider';
import { Glyph } from '@/ui/glyph';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { BusinessLogo } from '@/ui/LetterTile';
import { ListRow } from '@/ui/ListRow';
import { Press } from '@/ui/press';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { useAmountFormat } from '@/ui/useAmountFormat';

/**
 * The names of the fields double as the names of the sections: onToggle passes one of them, and
 * the screen flips the field of that name.
 */
export interface OpenSections {
  businesses: boolean;
  articles: boolean;
}

interface FavoriteHeadsProps {
  favorites: Favorites;
  isOpen: OpenSections;
  onToggle: (section: keyof OpenSections) => void;
  /**
   * Gets null for a business without an online shop, so the receiver has to deal with that.
   */
  onOpenShop: (slug: string | null) => void;
}

/** The marked businesses, and the head of the list of marked articles. */
export function FavoriteHeads({ favorites, isOpen, onToggle, onOpenShop }: FavoriteHeadsProps) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const { businesses, articles } = favorites;
  // Without favourites even the heading is left out. With just one kind, the other gets no head,
  // so a count of 0 never shows.
  if (businesses.length + articles.length === 0) return null;
  return (
    <>
      <View style={styles.title}>
        <Glyph name="heart" color={palette.red.accent} size={22} />
        <AText w={600} accessibilityRole="header" size="heading">
          {t('reseau.favoritesTitle')}
        </AText>
      </View>
      {businesses.length > 0 && (
        <SectionHead
          title={t('reseau.favoritesBusinesses')}
          count={businesses.length}
          isOpen={isOpen.businesses}
          onPress={() => onToggle('businesses')}
        />
      )}
      {businesses.length > 0 && isOpen.businesses && (
        <ScrollView
          horizontal
          showsHorizontalScrollIndicator={false}
          keyboardShouldPersistTaps="handled"
          contentContainerStyle={styles.businesses}
        >
          {businesses.map(({ id, business_name: name, logo_uri: logoUri, boutique_slug: slug }) => (
            <Press key={id} label={name} onPress={() => onOpenShop(slug)} style={styles.business}>
              <BusinessLogo name={name} logoUri={logoUri} size={58} />
              <AText w={500} size="caption" numberOfLines={1}>
                {name}
              </AText>
            </Press>
          ))}
        </ScrollView>
      )}
      {articles.length > 0 && (
        <SectionHead
          title={t('reseau.favoritesArticles')}
          count={articles.length}
          isOpen={isOpen.articles}
          onPress={() => onToggle('articles')}
        />
      )}
    </>
  );
}

interface SectionHeadProps {
  title: string;
  count: number;
  isOpen: boolean;
  onPress: () => void;
}

/**
 * The count is that of the whole section and stays the same when it is folded. Capitals are used
 * for the eye alone: the label keeps the title as it is written, so a head can show 'SHOPS · 3'
 * and be announced as 'Shops, 3'.
 */
function SectionHead({ title, count, isOpen, onPress }: SectionHeadProps) {
  const { palette } = useAube();
  return (
    <Press label={`${title}, ${count}`} aria-expanded={isOpen} onPress={onPress} style={styles.head}>
      <AText w={600} size="caption" style={{ letterSpacing: 1.4, color: palette.muted }}>
        {`${title.toUpperCase()} · ${count}`}
      </AText>
      <Icon d={isOpen ? icons.up : icons.down} color={palette.muted} size={18} stroke={2.2} />
    </Press>
  );
}

interface FavoriteArticleProps {
  article: Favorites['articles'][number];
  onPress: () => void;
}

/**
 * Drawn by the list of the screen and not by FavoriteHeads, so a long collection isn't laid out
 * inside the header. The price is turned into a number before it is formatted in the article's own
 * currency.
 */
export function FavoriteArticle({ article, onPress }: FavoriteArticleProps) {
  const amount = useAmountFormat();
  const { name, photo_uri: photo } = article;
  return (
    <ListRow
      picture={<BusinessLogo name={name} logoUri={photo} size={46} />}
      title={name}
      subtitle={article.business_name}
      amount={amount(Number(article.selling_price), article.currency)}
      onPress={onPress}
    />
  );
}

/**
 * A tile is 84 wide around a logo of 58, which leaves 13 on each side for the name; a longer name
 * is cut to one line.
 */
const styles = StyleSheet.create({
  title: { flexDirection: 'row', alignItems: 'center', gap: 8, marginTop: 22, marginHorizontal: 20 },
  head: {
    minHeight: 44,
    marginTop: 6,
    marginHorizontal: 26,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
  },
  businesses: { paddingHorizontal: 20, gap: 14 },
  business: { width: 84, alignItems: 'center', gap: 6 },
});
