/*
 * Draws the catalogue as one long list whose header holds whatever the caller passes as `above`,
 * followed by the search field. Typed text goes up through `vente.setQuery` and the matching
 * articles come back as `vente.found`, so nothing is filtered here; a press on a row hands its
 * article to `vente.add`. When opened to search, the measured heights of the list and of `above`
 * decide both how tall the content must be and how far it scrolls to bring the field to the top.
 */
import { type ReactNode, useEffect, useRef, useState } from 'react';
import { type FlatList, type LayoutChangeEvent, StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { EmptyList, NoResults } from '@/ui/EmptyList';
import { SearchBar } from '@/ui/fields';
import { LetterTile } from '@/ui/LetterTile';
import { LongList } from '@/ui/LongList';
import { Press } from '@/ui/press';
import { useScrollEnd } from '@/ui/screen';
import { AText, ItemName } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { useAmountFormat } from '@/ui/useAmountFormat';
import type { CartArticle } from './cart';
import type { Vente } from './useVente';

/** What the card above the search field throws below itself. */
const SHADOW = 8;

interface ArticleListProps {
  vente: Vente;
  above: ReactNode;
  /** Opened to search: the field has the focus and stands at the top, with what is above it scrolled away. */
  searching?: boolean;
}

/** The catalogue with its search: a press puts an article into the cart. */
export function ArticleList({ vente, above, searching = false }: ArticleListProps) {
  const { t } = useTranslation();
  const { found, query, add } = vente;
  const scrollEnd = useScrollEnd();
  const list = useRef<FlatList>(null);
  const [heights, setHeights] = useState({ list: 0, above: 0 });
  // Makes a layout handler for one part. The update starts from the known heights, so two parts
  // reporting before the next render don't overwrite each other.
  const measure = (part: keyof typeof heights) => (event: LayoutChangeEvent) => {
    const { height } = event.nativeEvent.layout;
    setHeights((known) => ({ ...known, [part]: height }));
  };
  // Runs again after each new measurement, because the offset isn't known until `above` has been
  // laid out. With a list of 600 and 200 above, the content's minimum height is 600 + 200 + 8 =
  // 808, which leaves exactly the 208 to scroll by, even if few or no articles match.
  useEffect(() => {
    if (searching) list.current?.scrollToOffset({ offset: heights.above + SHADOW, animated: false });
  }, [searching, heights]);
  return (
    <LongList
      ref={list}
      data={found}
      keyExtractor={({ id }) => id}
      renderItem={({ item }) => <ArticleRow article={item} onPress={() => add(item)} />}
      onLayout={measure('list')}
      style={styles.fill}
      contentContainerStyle={[
        styles.content,
        searching && { minHeight: heights.list + heights.above + SHADOW, paddingBottom: scrollEnd },
      ]}
      ListHeaderComponent={
        <>
          <View onLayout={measure('above')}>{above}</View>
          <SearchBar
            autoFocus={searching}
            placeholder={t('vente.searchArticle')}
            value={query}
            onChangeText={vente.setQuery}
            style={{ marginBottom: 4 }}
          />
        </>
      }
      ListEmptyComponent={
        vente.catalogueIsEmpty ? (
          <EmptyList>{t('vente.emptyCatalogue')}</EmptyList>
        ) : vente.foundNothing ? (
          <NoResults query={query} />
        ) : null
      }
    />
  );
}

function ArticleRow({ article, onPress }: { article: CartArticle; onPress: () => void }) {
  const { palette } = useAube();
  // Formatted once, so the label of the row and the price drawn in it agree.
  const price = useAmountFormat()(article.selling_price);
  return (
    <Press
      label={`${article.name}, ${price}`}
      onPress={onPress}
      style={[styles.article, { backgroundColor: palette.glass }]}
    >
      <LetterTile name={article.name} size={42} />
      <ItemName w={500} size="body" style={{ flex: 1 }}>
        {article.name}
      </ItemName>
      <AText w={600} size="body" style={{ color: palette.brand }}>
        {price}
      </AText>
    </Press>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  content: { paddingBottom: 24 },
  article: {
    marginHorizontal: 20,
    marginTop: 8,
    minHeight: 58,
    borderRadius: 20,
    paddingVertical: 8,
    paddingHorizontal: 12,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
  },
});
