/*
 * Lets somebody type a need and shows who can meet it, with their favourites as long as nothing
 * has been searched. The whole screen is one list: the rows are the marked articles, the header
 * holds the welcome, the search bar and whatever fits the moment, and the footer holds the answer.
 * useNeedSearch owns the query, the reply and the error, and this component derives from them what
 * is visible. When a reply appears where there was none, the list scrolls past the welcome.
 */
import { useEffect, useRef, useState } from 'react';
import { ActivityIndicator, type FlatList, Keyboard, StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import type { TextKey } from '@/i18n/texts';
import { useTabBarRoom } from '@/navigation/AubeTabBar';
import { useNavigation } from '@/navigation/useNavigation';
import { useReseauIdentity } from '@/services/accounts/reseauIdentity';
import { useSession } from '@/services/accounts/session';
import { AccessDeniedView } from '@/ui/AccessDeniedView';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { LongListCard } from '@/ui/ListCard';
import { Notice } from '@/ui/notices';
import { Press } from '@/ui/press';
import { AboveKeyboard, AubeScreen } from '@/ui/screen';
import { nightEdge, surfaceStyle } from '@/ui/shadow';
import { FilterRow } from '@/ui/tags';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { FilterRows } from '../search/FilterRows';
import { FavoriteArticle, FavoriteHeads } from './FavoriteHeads';
import { MetNeed } from './MetNeed';
import { NeedBar } from './NeedBar';
import { ReseauGuideModal } from './ReseauGuideModal';
import { UnmetNeed } from './UnmetNeed';
import { useFavoritesOf } from './useFavoritesOf';
import { type NeedSearch, useNeedSearch } from './useNeedSearch';
import { useReseauGuide } from './useReseauGuide';

/** Where somebody writes what they need, and is shown the one business that fits each need best. */
export function ExprimerBesoinScreen() {
  const { userId } = useSession();
  const { activeIdentity } = useReseauIdentity();
  const navigation = useNavigation();
  const needSearch = useNeedSearch(activeIdentity);
  const favorites = useFavoritesOf(activeIdentity);
  const guide = useReseauGuide(userId);
  const tabBarRoom = useTabBarRoom();
  // Kept here and not in FavoriteHeads, because the articles are rows of this list: folding them
  // means handing the list no data.
  const [isOpen, setIsOpen] = useState({ businesses: true, articles: true });
  const { search, results } = needSearch;

  // On a small phone the welcome and the filters would leave no room for what was found.
  const list = useRef<FlatList>(null);
  // A ref, since the height is read just at the moment of scrolling and a new value needs no
  // render. Until the welcome is measured it is 0, which scrolls to the top.
  const welcomeHeight = useRef(0);
  // A yes or no instead of the reply itself, so the effect below runs when a first reply comes in.
  // A second reply that replaces the first leaves it true, and the list stays where the user has
  // put it.
  const hasReply = search.rawResult !== null;
  useEffect(() => {
    if (!hasReply) return;
    // Waits for the next frame, after the render that brought the reply in. If the welcome is 90
    // high, an offset of 90 puts the search bar at the top edge.
    const frame = requestAnimationFrame(() =>
      list.current?.scrollToOffset({ offset: welcomeHeight.current, animated: false }),
    );
    // Drops a scroll that is still waiting when the reply goes away or the screen is left.
    return () => cancelAnimationFrame(frame);
  }, [hasReply]);

  // Below all hooks on purpose, as the identity can change between two renders and the hooks must
  // still run in the same order.
  if (activeIdentity && !activeIdentity.canNavigate) {
    return <AccessDeniedView screen="Rechercher" hideHeader />;
  }
  // True before the first search, and again whenever there is neither a reply nor a search under
  // way. If a search fails and there is no reply, the screen is idle too, so the error stands
  // above the suggestions and the favourites.
  const isIdle = !search.rawResult && !search.searching;
  // A favourite can lack an online shop; its slug is null then and the press does nothing.
  const openShop = (slug: string | null) => {
    if (slug) navigation.navigate('Boutique', { slug });
  };
  return (
    <AubeScreen>
      <AboveKeyboard>
        <LongListCard
          ref={list}
          data={isIdle && isOpen.articles ? favorites.articles : []}
          keyExtractor={({ id }) => id}
          renderItem={({ item }) => (
            <FavoriteArticle article={item} onPress={() => openShop(item.boutique_slug)} />
          )}
          // In a browser `keyboardDismissMode` also takes the cursor when the list moves by itself, as an answer comes.
          onScrollBeginDrag={Keyboard.dismiss}
          contentContainerStyle={{ paddingBottom: tabBarRoom }}
          ListHeaderComponent={
            <>
              <Welcome onHeight={(height) => (welcomeHeight.current = height)} />
              <NeedBar search={search} />
              {search.rawResult && <FilterRows search={search} results={results} />}
              {isIdle && <Suggestions onPick={search.setQuery} />}
              {/* Over the favourites: below a long list of them nobody would see it. */}
              {search.searchError && !search.searching && <Notice>{search.searchError}</Notice>}
              {isIdle && (
                <FavoriteHeads
                  favorites={favorites}
                  isOpen={isOpen}
                  onToggle={(section) => setIsOpen({ ...isOpen, [section]: !isOpen[section] })}
                  onOpenShop={openShop}
                />
              )}
              {search.searching && <Searching />}
            </>
          }
          ListFooterComponent={<Answer {...needSearch} onOpenShop={openShop} />}
        />
      </AboveKeyboard>
      <ReseauGuideModal {...guide} />
    </AubeScreen>
  );
}

/** What the last search found; it stays while the next one runs. */
function Answer({ search, results, needs, onOpenShop }: NeedSearch & { onOpenShop: (slug: string) => void }) {
  /** By the place of the need. */
  const [unfolded, setUnfolded] = useState<Record<number, boolean>>({});
  // An error hides the earlier answer, and the header shows the notice in its place once no search
  // is running. The check has to follow useState, which must run on every render.
  const { rawResult, searchError } = search;
  if (!rawResult || searchError) return null;
  // One recommendation among all needs is enough to go on to the cards below. With two needs of
  // which one is met, MetNeed draws the first and returns nothing for the other; with none met, or
  // no needs at all, UnmetNeed takes over the whole answer.
  if (!needs.some(({ result }) => result.recommendation)) {
    return <UnmetNeed search={search} results={results} reply={rawResult} />;
  }
  // A need is known by its place, both as the key and in unfolded, so each one opens its other
  // options independently. The need is named when there are at least two.
  return needs.map((found, index) => (
    <MetNeed
      key={index}
      found={found}
      isNamed={needs.length > 1}
      showsOthers={Boolean(unfolded[index])}
      onToggleOthers={() => setUnfolded({ ...unfolded, [index]: !unfolded[index] })}
      onOpenShop={onOpenShop}
    />
  ));
}

/**
 * Reports its height on every layout, so the scroll offset stays right when the width or the font
 * size changes. The height includes the padding at the top.
 */
function Welcome({ onHeight }: { onHeight: (height: number) => void }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  return (
    <View onLayout={({ nativeEvent }) => onHeight(nativeEvent.layout.height)} style={styles.welcome}>
      <AText w={600} accessibilityRole="header" size="title" style={{ lineHeight: 27 }}>
        {t('reseau.heroWelcomeTitle')}
      </AText>
      <AText size="message" style={{ color: palette.muted, lineHeight: 21 }}>
        {t('reseau.heroWelcomeTagline')}
      </AText>
    </View>
  );
}

/**
 * The text key is also the React key of its chip, so no text may occur twice. An icon is either
 * one of the shared ones or a drawing written out here.
 */
const SUGGESTIONS: [text: TextKey, icon: string][] = [
  ['reseau.suggestionPlumber', icons.tool],
  ['reseau.suggestionRice', 'M6 8h12l1 12H5L6 8z|M9 10V7a3 3 0 0 1 6 0v3'],
  ['reseau.suggestionIphone', icons.phone],
];

/**
 * Hands over the translated text and not its key: what the chip says is what ends up in the search
 * bar.
 */
function Suggestions({ onPick }: { onPick: (query: string) => void }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  return (
    <FilterRow>
      {SUGGESTIONS.map(([text, icon]) => (
        <Press
          key={text}
          label={t(text)}
          onPress={() => onPick(t(text))}
          style={[
            styles.suggestion,
            { backgroundColor: palette.glassStrong },
            surfaceStyle(palette),
            nightEdge(palette),
          ]}
        >
          <Icon d={icon} color={palette.brand} size={18} />
          <AText w={500} size="message">
            {t(text)}
          </AText>
        </Press>
      ))}
    </FilterRow>
  );
}

/**
 * Sits at the end of the header, right above the footer, so during a new search it appears over
 * the answer of the last one.
 */
function Searching() {
  const { t } = useTranslation();
  const { palette } = useAube();
  return (
    <View style={styles.searching}>
      <ActivityIndicator color={palette.brand} />
      <AText size="message" style={{ color: palette.muted }}>
        {t('reseau.searchingText')}
      </AText>
    </View>
  );
}

const styles = StyleSheet.create({
  welcome: { paddingTop: 20, marginHorizontal: 20, gap: 6 },
  suggestion: {
    minHeight: 44,
    borderRadius: 22,
    paddingHorizontal: 16,
    paddingVertical: 8,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
  },
  searching: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 10, marginTop: 16 },
});
