/*
 * Draws the home tab from the state that useAccueil returns: a spinner until the head has been
 * read, then NameGate while the business has no name, then one long list. The page above the
 * articles is that list's header, so title, notices, sell button and search field scroll with the
 * results. Typing or choosing a category changes the search state, which comes back as a new
 * `shown` list; a press on the sell button or on an article goes to the same `sell`.
 * useRoomForResults shares three refs with the list, its header and the search field to bring the
 * field to the top.
 */
import { useRef, useState } from 'react';
import { ActivityIndicator, type FlatList, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useTranslation } from '@/i18n/I18nProvider';
import { AubePageTitle, LineBefore } from '@/navigation/AubePageTitle';
import { useTabBarRoom } from '@/navigation/AubeTabBar';
import { AubeTabHeader } from '@/navigation/AubeTabHeader';
import { PasswordSheet } from '@/screens/accounts/PasswordSheet';
import type { Article } from '@/services/catalogue/articles';
import { ArticlePicture } from '@/ui/ArticlePicture';
import { NoResults } from '@/ui/EmptyList';
import { SearchBar } from '@/ui/fields';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { BusinessLogo, LetterTile } from '@/ui/LetterTile';
import { LongList } from '@/ui/LongList';
import { Press } from '@/ui/press';
import { AubeScreen } from '@/ui/screen';
import { surfaceStyle } from '@/ui/shadow';
import { FilterChip, FilterRow } from '@/ui/tags';
import { AText, ItemName } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { useAmountFormat } from '@/ui/useAmountFormat';
import { DoubleSales } from './DoubleSales';
import { splitTitle } from './greeting';
import { NameGate } from './NameGate';
import { PasswordCard } from './PasswordCard';
import { RefundedDeposits } from './RefundedDeposits';
import { SellHero } from './SellHero';
import { SyncStatusBanner } from './SyncStatusBanner';
import { useAccueil } from './useAccueil';

/** The first tab: one press from here starts a sale. */
export function AccueilScreen() {
  const { palette } = useAube();
  const { t } = useTranslation();
  const home = useAccueil();
  // Kept here and not in useAccueil, since PasswordCard opens the sheet from inside the list
  // header while PasswordSheet is drawn beside the list.
  const [sheetOpen, setSheetOpen] = useState(false);
  // `sell` checks the role itself: article rows stay pressable without the right to sell, and a
  // press on them then does nothing, while the big button is disabled through `canSell`.
  const { head, search, sell } = home;
  // Called above both early returns because hooks must run in the same order at each render; the
  // refs stay null until the list is drawn.
  const { list, header, searchBar, moveUp, roomBelow } = useRoomForResults(search.searching);

  if (!head) {
    return (
      <AubeScreen style={{ justifyContent: 'center' }}>
        <ActivityIndicator size="large" color={palette.brand} />
      </AubeScreen>
    );
  }
  // An empty name also stands for a business that was not found. Once the gate has saved,
  // reloadHead brings a head with the name, and the next render goes past this branch.
  if (!head.businessName) {
    return <NameGate businessId={home.businessId} userId={home.userId} onSaved={home.reloadHead} />;
  }
  // A first press can run this twice, on press and on focus. That does no harm: the search is set
  // open again and the scroll goes to the same offset.
  const openSearch = () => {
    search.open();
    // The page must have grown first.
    requestAnimationFrame(moveUp);
  };
  // Without a first name the comma goes too: "Awa" adds ", Awa" to the greeting, an empty name
  // adds nothing.
  const greeting = t(head.greeting) + (head.firstName ? `, ${head.firstName}` : '');
  // The list header is passed as an element, not as an inline component: a new component type at
  // each render would mount the search field again and drop its focus at each letter. The big
  // button calls `sell()` through an arrow function, or the press event would arrive as the tapped
  // article.
  return (
    <AubeScreen>
      <LongList
        ref={list}
        data={home.shown}
        keyExtractor={(article) => article.id}
        renderItem={({ item }) => <ArticleRow article={item} onPress={() => sell(item)} />}
        contentContainerStyle={{ paddingBottom: roomBelow }}
        ListEmptyComponent={search.foundNothing ? <NoResults query={search.query} /> : null}
        ListHeaderComponent={
          <View ref={header} style={{ paddingBottom: 6 }}>
            <AubeTabHeader />
            <AubePageTitle
              {...splitTitle(t('accueil.goodSalesWish'))}
              before={
                <SyncStatusBanner>
                  <LineBefore>{greeting}</LineBefore>
                </SyncStatusBanner>
              }
              screen="Accueil"
            />
            <DoubleSales businessId={home.businessId} />
            <RefundedDeposits businessId={home.businessId} />
            <BusinessLine name={head.businessName} logoUri={head.logoUri} onPress={home.openBusinesses} />
            {home.passwordCardShown && (
              <PasswordCard onCreate={() => setSheetOpen(true)} onLater={home.postponePassword} />
            )}
            <SellHero
              title={t('accueil.sell')}
              subtitle={t('accueil.sellSubtitle')}
              onPress={() => sell()}
              disabled={!home.canSell}
            />
            <View ref={searchBar}>
              <SearchBar
                placeholder={t('accueil.searchPlaceholder')}
                value={search.query}
                onChangeText={search.setQuery}
                onFocus={openSearch}
                // The input keeps the focus when the back key closes the keyboard.
                onPressIn={openSearch}
              />
            </View>
            {search.categories.length > 0 && (
              <FilterRow>
                <FilterChip
                  label={t('boutique.allCategories')}
                  selected={!search.categoryId}
                  onPress={() => search.setCategoryId(null)}
                />
                {search.categories.map(({ id, name }) => (
                  <FilterChip
                    key={id}
                    label={name}
                    selected={id === search.categoryId}
                    onPress={() => search.setCategoryId(id)}
                  />
                ))}
              </FilterRow>
            )}
          </View>
        }
      />
      <PasswordSheet
        visible={sheetOpen}
        userId={home.userId}
        title={t('accueil.passwordCardTitle')}
        onClose={() => setSheetOpen(false)}
        onSaved={() => {
          setSheetOpen(false);
          // Hides the card at once through local state, then reads the head again so that later
          // visits agree with what was saved.
          home.settlePassword();
        }}
      />
    </AubeScreen>
  );
}

/** The keyboard covers the lower half of the screen: a search moves up to the top, and what it finds with it. */
function useRoomForResults(searching: boolean) {
  const { palette } = useAube();
  const { height } = useWindowDimensions();
  const { top } = useSafeAreaInsets();
  const tabBarRoom = useTabBarRoom();
  const list = useRef<FlatList>(null);
  const header = useRef<View>(null);
  const searchBar = useRef<View>(null);
  // The header starts the scrolled content, so the field's `y` inside it is also its scroll
  // offset. With y = 480 and top = 40 the list scrolls to 440, which leaves the field 40 below the
  // list's upper edge, clear of the status bar.
  const moveUp = () => {
    // The call comes a frame after the press, when the header may already be gone.
    if (!header.current) return;
    searchBar.current?.measureLayout(header.current, (_left, y) =>
      list.current?.scrollToOffset({ offset: y - top, animated: palette.animations }),
    );
  };
  // A whole window height of padding lets the list scroll that far even when one article or none
  // is found; with the tab bar's room alone, a short list would stop earlier.
  return { list, header, searchBar, moveUp, roomBelow: searching ? height : tabBarRoom };
}

/** The active business; it leads to the others. */
function BusinessLine({
  name,
  logoUri,
  onPress,
}: {
  name: string;
  logoUri: string | null;
  onPress: () => void;
}) {
  const { palette } = useAube();
  // The logo is keyed by its address, so a changed logo mounts a new BusinessLogo instead of
  // keeping the state of the former one.
  return (
    <Press
      label={name}
      onPress={onPress}
      style={[styles.row, { marginTop: 14, backgroundColor: palette.glass }, surfaceStyle(palette)]}
    >
      <BusinessLogo key={logoUri} name={name} logoUri={logoUri} size={42} />
      <ItemName w={600} size="item" style={{ flex: 1 }}>
        {name}
      </ItemName>
      <Icon d={icons.down} color={palette.muted} size={20} stroke={2} />
    </Press>
  );
}

interface ArticleRowProps {
  article: Article;
  onPress: () => void;
}

/**
 * A component of its own, because the hooks for theme and amount format can't be called from
 * renderItem.
 */
function ArticleRow({ article, onPress }: ArticleRowProps) {
  const { palette } = useAube();
  const price = useAmountFormat()(article.selling_price);
  return (
    <Press
      label={`${article.name}, ${price}`}
      onPress={onPress}
      style={[styles.row, { marginTop: 8, backgroundColor: palette.glass }]}
    >
      <ArticlePicture article={article} size={46} without={<LetterTile name={article.name} size={46} />} />
      <AText w={500} numberOfLines={2} size="body" style={{ flex: 1 }}>
        {article.name}
      </AText>
      <AText w={600} size="body" style={{ color: palette.brand }}>
        {price}
      </AText>
    </Press>
  );
}

/**
 * Shared by the business line and the article rows, so a change moves both. An article's picture
 * of 46 plus twice the padding of 8 gives exactly the minimum of 62; the logo of 42 would give 58
 * and is held at the same height.
 */
const styles = StyleSheet.create({
  row: {
    marginHorizontal: 20,
    minHeight: 62,
    borderRadius: 22,
    paddingVertical: 8,
    paddingHorizontal: 12,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
  },
});
