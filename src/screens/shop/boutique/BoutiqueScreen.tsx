/*
 * Draws the public shop of one business, from the first load to the open page. The route's slug
 * keys the screen; useShop supplies the business, its articles, the cart and the article being
 * looked at, and from these either a skeleton, an error page or the open shop is chosen. The open
 * shop is one list: the shop front, tabs, filters and cart form its header and the article tiles
 * its rows, so they scroll together. Route parameters and the cart's mode decide which bar floats
 * over it, and state that must outlive a change of tab is held in OpenShop and handed down.
 */
import { useRef, useState } from 'react';
import { useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { startConversationWithBusiness } from '@/api/conversations';
import type { PublicBoutiqueArticle, PublicBoutiqueBusiness } from '@/api/shop';
import { useTranslation } from '@/i18n/I18nProvider';
import type { BoutiqueParams } from '@/navigation/params/shop';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { useSession } from '@/services/accounts/session';
import { HeroButton } from '@/ui/buttons';
import { BackButton, HeaderRow } from '@/ui/header';
import { LongList } from '@/ui/LongList';
import { useOutcomeDialogs } from '@/ui/outcomeDialogs';
import { AboveKeyboard, AubeScreen, useScrollEnd } from '@/ui/screen';
import { AText } from '@/ui/text';
import { AmountsIn } from '@/ui/useAmountFormat';
import { visageFor } from '../visages';
import { ArticleSheet } from './ArticleSheet';
import { ArticleTile, FIRST_TILES, useTileSize } from './ArticleTile';
import { BAR_HEIGHT, OrderBar, RecommendedCart, ResourceBar } from './CartBars';
import { CartSection } from './CartSection';
import { InfosTab } from './InfosTab';
import { Look, LookText, useLook } from './look';
import { ReviewsTab, useUnfoldedReviews } from './ReviewsTab';
import { ShelfFilters } from './ShelfFilters';
import { COVER_HEIGHT, ShopFront } from './ShopFront';
import { OpeningNote, PromotionStrip, type ShopTab, ShopTabs } from './ShopStrips';
import { findArticles } from './shelves';
import { useFavorites } from './useFavorites';
import { useHandOff } from './useHandOff';
import { type Shop, useShop } from './useShop';

/** The public shop of a business. */
export function BoutiqueScreen() {
  const params = useParams<'Boutique'>();
  // Another address is another shop: its cart must not reach the checkout of this one.
  return <ShopScreen key={params.slug} params={params} />;
}

/**
 * Chooses the page from what useShop reports. The order of the tests matters: a business in hand
 * is shown even while loading is true, so a reload doesn't put the skeleton over an open shop and
 * throw away its tabs, search text and scroll position.
 */
function ShopScreen({ params }: { params: BoutiqueParams }) {
  const { t } = useTranslation();
  const shop = useShop(params);
  const { business, loading, notFound, error } = shop;
  // Worked out before the business is known, so the skeleton gets a look as well; visageFor is
  // then called with undefined.
  const look = visageFor(business?.visage);
  if (business && !notFound) {
    return (
      <Look look={look}>
        <AmountsIn currency={business.currency}>
          <OpenShop business={business} shop={shop} />
        </AmountsIn>
      </Look>
    );
  }
  if (loading) {
    return (
      <Look look={look}>
        <Skeleton />
      </Look>
    );
  }
  // Reached with nothing to show and nothing under way. A shop that wasn't found gets no retry
  // button, since asking again is offered only for an error.
  return (
    <AubeScreen>
      <HeaderRow>
        <BackButton />
      </HeaderRow>
      <View style={{ flex: 1, justifyContent: 'center', padding: 32, gap: 24 }}>
        <AText accessibilityRole="alert" size="item" style={{ textAlign: 'center', lineHeight: 24 }}>
          {notFound ? t('boutique.notFound') : error}
        </AText>
        {!notFound && <HeroButton label={t('boutique.retry')} onPress={shop.retry} />}
      </View>
    </AubeScreen>
  );
}

/**
 * Shared by the skeleton, the width calculation and the list's rows: a change here moves all three
 * together, so the page doesn't jump when the articles replace the grey blocks.
 */
const MARGIN = 16;
const GAP = 6;

/**
 * Width of one of three tiles after two margins and two gaps. A window of 360 leaves 360 - 32 - 12
 * = 316, and a third of that is rounded down to 105; rounding up would make the row wider than the
 * screen.
 */
const useTileWidth = (): number => Math.floor((useWindowDimensions().width - 2 * MARGIN - 2 * GAP) / 3);

/**
 * Stands in for the shop front and the first row of tiles, with the same cover height, margin and
 * tile width as the real page. It reads the look from context, so it has to be rendered inside
 * Look.
 */
function Skeleton() {
  const look = useLook();
  const width = useTileWidth();
  const block = { backgroundColor: look.hair };
  return (
    <View accessibilityRole="progressbar" aria-busy style={{ flex: 1, backgroundColor: look.bg }}>
      <View style={[block, { height: COVER_HEIGHT }]} />
      <View style={[block, { height: 200, margin: MARGIN, borderRadius: 22 }]} />
      <View style={{ flexDirection: 'row', gap: GAP, marginHorizontal: MARGIN }}>
        {[0, 1, 2].map((tile) => (
          <View key={tile} style={[block, { width, height: width, borderRadius: 18 }]} />
        ))}
      </View>
    </View>
  );
}

/**
 * Holds the page's own state and joins the shop's cart to the tiles, the cart section and the
 * bars. It is mounted only once there is a business, so nothing below has to allow for its
 * absence.
 */
function OpenShop({ business, shop }: { business: PublicBoutiqueBusiness; shop: Shop }) {
  const { t } = useTranslation();
  const look = useLook();
  const params = useParams<'Boutique'>();
  const { linkArticleFor, resourceLinkFor } = params;
  // While detailArticle is set, its sheet lies over the page and the page is hidden from screen
  // readers. The sheet is keyed by the article's id, so opening another article starts it afresh.
  const { articles, cart, recommendedCartMode, detailArticle } = shop;
  const { addToCart, openArticle } = shop;
  // The tab, search and category live here because the filters are unmounted on the other tabs;
  // coming back to the articles finds them as they were left.
  const [activeTab, setActiveTab] = useState<ShopTab>('articles');
  const [searchText, setSearchText] = useState('');
  const [categoryId, setCategoryId] = useState<string | null>(null);
  // Kept above CartSection, which is unmounted by a change of tab and can be by a search. Held
  // down there, a link already made would be lost and have to be made again.
  const [recommendationLink, setRecommendationLink] = useState<string | null>(null);
  // Called here and not in ReviewsTab for the same reason: that tab is unmounted whenever another
  // is active.
  const unfolded = useUnfoldedReviews();
  const favorites = useFavorites();
  const conversation = useMessage(business.id);
  const scrollEnd = useScrollEnd();
  // The one height serves both the tiles and getItemLayout. If a tile were drawn taller or shorter
  // than this, the list would compute wrong offsets for the rows after it.
  const tile = useTileSize(articles, useTileWidth());
  // Measured height of the list header, which the row offsets start from. With a header of 600 and
  // tiles of 150, row 4 begins at 600 + 4 * 150 = 1200. A ref is enough, as it is read when the
  // list asks for a layout and needs no render of its own.
  const headerHeight = useRef(0);

  // Lets each tile find its quantity by article id without searching the cart. An article that
  // isn't in the cart has no entry, and its tile is given 0.
  const quantities = new Map(cart.map((line) => [line.article.id, line.quantity]));
  const { ids: favoriteIds, toggle: toggleFavorite } = favorites;
  // One set of favorite ids answers for the business and its articles alike; the kind is only
  // given when toggling.
  const toggleArticle = (articleId: string) => toggleFavorite('ARTICLE', articleId);
  const shown = findArticles(articles, searchText, categoryId);
  // On the other tabs the list gets no rows and its empty text is left out, so the header alone
  // fills the page with the reviews or the information.
  const onShelves = activeTab === 'articles';
  const { goOrder, giveBackResources, cartAction } = useHandOff(business, shop);

  // At most one of the three bars below is shown, and none for an empty cart. A recommended cart
  // has its own bar whatever the parameters say; otherwise resourceLinkFor calls for ResourceBar.
  // With only a recommendationProgramId there is no bar, because CartSection carries the recommend
  // button, and so that section also stays in place during a search.
  const hasCart = cart.length > 0;
  const hasOrderBar = hasCart && !recommendedCartMode && !params.recommendationProgramId && !resourceLinkFor;
  const hasResourceBar = hasCart && !recommendedCartMode && Boolean(resourceLinkFor);
  const hasRecommendedCart = hasCart && recommendedCartMode;
  // On a small phone it would stand between the search and what was found.
  const isInBarOnly = (hasOrderBar || hasResourceBar) && (searchText.trim() !== '' || categoryId !== null);
  // If both parameters are set, the article link takes the banner.
  const banner = linkArticleFor
    ? t('reappro.linkModeBanner', { articleName: linkArticleFor.articleName })
    : resourceLinkFor && t('quoteForm.resourceLinkModeBanner');
  // The notes that don't apply come out as false or undefined and are dropped. With none left
  // there is no banner, and ShopFront is told so through underBanner.
  const notes = [shop.isWishGone && t('boutique.articleGone'), banner].filter(Boolean);

  return (
    <View style={{ flex: 1, backgroundColor: look.bg }}>
      <View style={{ flex: 1 }} aria-hidden={detailArticle !== null}>
        {notes.length > 0 && <TopBanner>{notes.join('\n')}</TopBanner>}
        <AboveKeyboard>
          <LongList
            data={onShelves ? shown : NO_ARTICLES}
            numColumns={3}
            // By its place: a letter in the search then changes the tiles in view and makes no new ones.
            keyExtractor={(_, index) => String(index)}
            getItemLayout={(_, row) => ({
              length: tile.height,
              offset: headerHeight.current + row * tile.height,
              index: row,
            })}
            initialNumToRender={FIRST_TILES / 3}
            maxToRenderPerBatch={3}
            windowSize={2}
            // A cart that appears above must not push the shelves away under the buyer's finger.
            maintainVisibleContentPosition={searchText ? undefined : { minIndexForVisible: 0 }}
            columnWrapperStyle={{ gap: GAP, paddingHorizontal: MARGIN }}
            contentContainerStyle={{ paddingBottom: scrollEnd + (hasCart ? BAR_HEIGHT : 0) }}
            ListHeaderComponent={
              <View
                style={{ paddingBottom: 14 }}
                onLayout={(event) => {
                  // The header grows and shrinks with the cart, the filters and the tab, so its
                  // height is taken again at each layout.
                  headerHeight.current = event.nativeEvent.layout.height;
                }}
              >
                <ShopFront
                  business={business}
                  articles={articles}
                  favorited={favoriteIds.has(business.id)}
                  onFavorite={() => toggleFavorite('BUSINESS', business.id)}
                  messaging={conversation.busy}
                  onMessage={conversation.start}
                  underBanner={notes.length > 0}
                />
                <PromotionStrip articles={articles} onOpen={openArticle} />
                <OpeningNote />
                <ShopTabs
                  active={activeTab}
                  reviewCount={(business.reviews?.length ?? 0) + (business.employeeReviews?.length ?? 0)}
                  onChange={setActiveTab}
                />
                {onShelves && (
                  <ShelfFilters
                    articles={articles}
                    searchText={searchText}
                    onSearch={setSearchText}
                    categoryId={categoryId}
                    onCategory={setCategoryId}
                  />
                )}
                {onShelves && hasCart && !recommendedCartMode && !isInBarOnly && (
                  <CartSection
                    cart={cart}
                    updateQuantity={shop.updateQuantity}
                    action={cartAction}
                    link={recommendationLink}
                    onLink={setRecommendationLink}
                  />
                )}
                {activeTab === 'avis' && <ReviewsTab business={business} unfolded={unfolded} />}
                {activeTab === 'infos' && <InfosTab business={business} />}
              </View>
            }
            ListEmptyComponent={
              onShelves ? (
                <LookText size="body" tone="muted" style={{ textAlign: 'center', padding: 32 }}>
                  {t('boutique.noArticles')}
                </LookText>
              ) : null
            }
            ListFooterComponent={
              <LookText size="caption" tone="muted" style={{ textAlign: 'center', marginTop: 16 }}>
                {t('boutique.poweredBy')}
              </LookText>
            }
            renderItem={({ item: article, index }) => (
              <ArticleTile
                article={article}
                position={index}
                width={tile.width}
                height={tile.height}
                quantity={quantities.get(article.id) ?? 0}
                favorited={favoriteIds.has(article.id)}
                onOpen={openArticle}
                onAdd={addToCart}
                onFavorite={toggleArticle}
              />
            )}
          />
        </AboveKeyboard>
        {hasOrderBar && <OrderBar cart={cart} onConfirm={goOrder} />}
        {hasResourceBar && <ResourceBar cart={cart} onConfirm={giveBackResources} />}
        {hasRecommendedCart && (
          <RecommendedCart cart={cart} updateQuantity={shop.updateQuantity} onConfirm={goOrder} />
        )}
      </View>
      {detailArticle && (
        <ArticleSheet
          key={detailArticle.id}
          article={detailArticle}
          business={business}
          onAdd={addToCart}
          onClose={shop.closeArticle}
        />
      )}
    </View>
  );
}

/**
 * One array for every render: an empty literal in the JSX would hand the list new data each time.
 * It may stand below OpenShop because it is read only when that renders.
 */
const NO_ARTICLES: readonly PublicBoutiqueArticle[] = [];

/** What the buyer has come to the shop for, and whether it is there. */
function TopBanner({ children }: { children: string }) {
  // The banner is the topmost thing on the page when shown, so it pads itself past the status bar:
  // an inset of 24 gives 34 above the text.
  const { top } = useSafeAreaInsets();
  return (
    <View
      style={{ paddingTop: top + 10, paddingBottom: 10, paddingHorizontal: 20, backgroundColor: '#0F6E56' }}
    >
      <AText w={700} size="message" style={{ color: '#FFFFFF', textAlign: 'center' }}>
        {children}
      </AText>
    </View>
  );
}

/** Writes to the business, as whoever the buyer is: the conversation itself finds out who speaks. */
function useMessage(shopId: string) {
  const navigation = useNavigation();
  const { businessId, userId } = useSession();
  const { tellFailure } = useOutcomeDialogs();
  const [busy, setBusy] = useState(false);
  // Busy covers just the request, and is cleared before the result is looked at, so the button is
  // free again on success, on failure and when the buyer has moved on.
  const start = async () => {
    setBusy(true);
    const { data, errorMessage } = await startConversationWithBusiness(shopId);
    setBusy(false);
    // The buyer may have left during the request. Without this test a conversation or a failure
    // dialog would open over whatever screen they are on now.
    if (!navigation.isFocused()) return;
    if (data) navigation.push('InteractionDetail', { businessId, userId, interactionId: data.id });
    else void tellFailure(errorMessage);
  };
  return { busy, start };
}
