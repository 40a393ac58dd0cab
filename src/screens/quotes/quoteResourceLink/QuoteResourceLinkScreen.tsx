/*
 * Draws the steps by which a quote gets goods from other businesses. One object from
 * useResourceLink carries the state and is passed down to the sections. While there is no cart,
 * the list shows search results, and pressing one opens that business's shop. Once a cart has come
 * back from the shop, the results give way to the choice of a commission, then to a review of the
 * goods. The same screen also finds one more supplier for a single item, or manages the suppliers
 * of a line that is already on the quote, and the bottom bar follows those cases.
 */
import { useState } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import type { CommissionProgram } from '@/api/commissions';
import { useTranslation } from '@/i18n/I18nProvider';
import type { ResourceSupplier } from '@/navigation/params/quotes';
import { FilterRows } from '@/screens/network/search/FilterRows';
import { NothingFound } from '@/screens/network/search/NothingFound';
import { ResultCard } from '@/screens/network/search/ResultCard';
import { createShopPages } from '@/screens/network/search/shopPages';
import { useResultFilters } from '@/screens/network/search/useResultFilters';
import type { SupplierOffer } from '@/services/catalogue/supplierOffers';
import { initialOf } from '@/services/initial';
import { BottomBar } from '@/ui/BottomBar';
import { Avatar } from '@/ui/badges';
import { HeroButton, LinkText, OutlineButton } from '@/ui/buttons';
import { SearchBar } from '@/ui/fields';
import { AubeHeader } from '@/ui/header';
import { LoadingBars } from '@/ui/LoadingBars';
import { LongList } from '@/ui/LongList';
import { Notice } from '@/ui/notices';
import { type SupplierCard, SupplierHand } from '@/ui/SupplierHand';
import { AboveKeyboard, AubeScreen, GlassCard } from '@/ui/screen';
import { Tag } from '@/ui/tags';
import { AText, SectionLabel } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { unitLabel } from '@/ui/unitLabel';
import { useAmountFormat } from '@/ui/useAmountFormat';
import { formatCommissionRate } from './useCommission';
import { type CartItem, type ResourceLink, useResourceLink } from './useResourceLink';

/** Finds the goods of other businesses that a quote needs, or another supplier for one of them. */
export function QuoteResourceLinkScreen() {
  const { t } = useTranslation();
  const { palette } = useAube();
  const link = useResourceLink();
  const results = useResultFilters();
  // The initializer runs on the first render alone, so the result cards share one set of pages for
  // as long as the screen lives. Calling createShopPages in the body would make a new set at each
  // render.
  const [pages] = useState(() => createShopPages());
  const { cart, search, single, isManaging } = link;
  // With a cart the list gets no rows, and its header carries the commission prompt or the review
  // instead. The empty component gives null in that case, so the absence of rows is not reported
  // as a search that found nothing.
  const found = cart ? [] : results.apply(search.results);
  // This looks at the raw results, not at the filtered ones. When 5 businesses were found and the
  // filters hide all 5, the screen is not idle: NothingFound appears, and the introduction stays
  // away.
  const isIdle = !cart && search.results.length === 0 && !search.searching;
  return (
    <AubeScreen>
      <AubeHeader
        title={
          single
            ? t('quoteResource.addSupplierTitle', { name: single.resourceName })
            : t('quoteResource.title')
        }
        screen="QuoteResourceLink"
      />
      <AboveKeyboard>
        <LongList
          data={found}
          keyExtractor={(candidate) => candidate.businessId}
          renderItem={({ item }) => (
            <ResultCard tellsOfShop candidate={item} pages={pages} onPress={link.openShop} />
          )}
          contentContainerStyle={{ paddingBottom: 24 }}
          ListHeaderComponent={
            <>
              {isManaging && !cart && <Managed link={link} />}
              {isIdle && (
                <GlassCard>
                  <AText size="message" style={{ color: palette.muted }}>
                    {single
                      ? t('quoteResource.addSupplierIntroText', {
                          name: single.resourceName,
                          quantity: single.quantity,
                        })
                      : t('quoteResource.introText')}
                  </AText>
                </GlassCard>
              )}
              {link.checking.commission && <ActivityIndicator color={palette.brand} style={styles.spinner} />}
              {link.notice && <Notice>{link.notice}</Notice>}
              {cart && (link.programs ? <CommissionPrompt link={link} /> : <Review link={link} />)}
              {!cart && <Search link={link} results={results} />}
            </>
          }
          ListEmptyComponent={
            cart ? null : search.searching && search.results.length === 0 ? (
              <LoadingBars count={2} />
            ) : (
              <NothingFound search={search} results={results} />
            )
          }
        />
        <Confirm link={link} />
      </AboveKeyboard>
    </AubeScreen>
  );
}

/**
 * Sits beside the list rather than in it, so the button does not scroll away. The two bars cannot
 * appear together: canConfirm needs a cart with at least one item, while saving the managed
 * suppliers needs there to be no cart.
 */
function Confirm({ link }: { link: ResourceLink }) {
  const { t } = useTranslation();
  const { cart, isSingle, isManaging, canConfirm } = link;
  // Another supplier is sought for one item, so a cart of 3 goods is too many. The notice tells
  // why the confirm button is absent, since canConfirm is false as well; removing 2 of them clears
  // the notice and can bring the button back.
  const hasTooMany = isSingle && (cart?.items.length ?? 0) > 1;
  return (
    <>
      {hasTooMany && <Notice tone="amber">{t('quoteResource.addSupplierTooManyItems')}</Notice>}
      {canConfirm && (
        <BottomBar>
          <HeroButton
            label={t(
              isSingle ? 'quoteResource.confirmAddSupplierButton' : 'quoteResource.confirmAddAllButton',
            )}
            onPress={link.confirm}
          />
        </BottomBar>
      )}
      {isManaging && !cart && (
        <BottomBar>
          <HeroButton label={t('quoteResource.saveManagedSuppliersButton')} onPress={link.saveManaged} />
        </BottomBar>
      )}
    </>
  );
}

/**
 * The link to the filters depends on the raw results too, so filters that hide each result can
 * still be opened and undone.
 */
function Search({
  link: { search },
  results,
}: {
  link: ResourceLink;
  results: ReturnType<typeof useResultFilters>;
}) {
  const { t } = useTranslation();
  // Whether the rows are open is kept here, apart from the filters themselves: closing the rows
  // leaves the filters in force, and the number on the link still tells of them.
  const [open, setOpen] = useState(false);
  const { filters, order } = results;
  // One is counted for each setting that is truthy, whatever its value. With openNowOnly on, a
  // manual radius of 10 and the order left at RELEVANCE, the link shows 2. An unset radius,
  // country or business type adds nothing.
  const count = [
    filters.openNowOnly,
    filters.inStockOnly,
    filters.businessType,
    order !== 'RELEVANCE',
    search.manualRadiusKm,
    search.manualCountryCode,
  ].filter(Boolean).length;
  return (
    <>
      <SectionLabel>{t('quoteResource.searchSectionTitle')}</SectionLabel>
      <SearchBar
        placeholder={t('reappro.searchPlaceholder')}
        value={search.query}
        onChangeText={search.setQuery}
        onSubmitEditing={search.search}
        returnKeyType="search"
      />
      {search.searchError && <Notice>{search.searchError}</Notice>}
      {search.results.length > 0 && (
        <>
          <View style={styles.filters}>
            <LinkText
              label={
                count > 0
                  ? t('quoteResource.filtersButtonActive', { count })
                  : t('quoteResource.filtersButton')
              }
              onPress={() => setOpen(!open)}
            />
          </View>
          {open && <FilterRows search={search} results={results} />}
        </>
      )}
    </>
  );
}

/**
 * Must be drawn only with a cart and programs at hand, which the screen tests first; the non-null
 * marks rest on that. The list is not empty either, because useCommission keeps null in place of
 * an empty one. The sentence at the top quotes the rate of the first program, and each button
 * gives its own. Leaving without a commission calls finalizeCommission with no program, which
 * closes the prompt too.
 */
function CommissionPrompt({ link: { cart, programs, finalizeCommission } }: { link: ResourceLink }) {
  const { t } = useTranslation();
  // Number() lets a rate that arrives as text go into the multiplication: "0.125" is shown as
  // "12.5".
  const rate = (program: Pick<CommissionProgram, 'commission_rate'>) =>
    formatCommissionRate(Number(program.commission_rate));
  return (
    <GlassCard>
      <AText w={700} size="lead">
        {t('quoteResource.commissionFoundTitle')}
      </AText>
      <AText size="message">
        {t('quoteResource.commissionFoundBody', {
          supplierName: cart!.supplierBusinessName,
          rate: rate(programs![0]!),
        })}
      </AText>
      {programs!.length > 1 && <AText size="message">{t('quoteResource.commissionChoosePrompt')}</AText>}
      {programs!.map((program) => (
        <OutlineButton
          key={program.id}
          label={t('quoteResource.commissionUseButton', { rate: rate(program) })}
          onPress={() => finalizeCommission(program)}
          style={{ marginTop: 12 }}
        />
      ))}
      <View style={{ marginTop: 14 }}>
        <LinkText label={t('quoteResource.commissionSkipButton')} onPress={() => finalizeCommission()} />
      </View>
    </GlassCard>
  );
}

/**
 * Also stands on the screen while programs are still being looked for, as they are null until
 * then; the spinner shows above it and the confirm button waits. If programs are found, the prompt
 * takes its place until one is chosen or skipped.
 */
function Review({ link }: { link: ResourceLink }) {
  const { t } = useTranslation();
  const { cart, commission } = link;
  // The screen draws this only with a cart. Its items may have been removed down to none, in which
  // case the supplier's card stays with a count of 0.
  const { supplierBusinessName: name, items } = cart!;
  return (
    <>
      <SectionLabel>{t('quoteResource.reviewSectionTitle')}</SectionLabel>
      <GlassCard style={styles.supplier}>
        <Avatar name={name} />
        <View style={{ flex: 1 }}>
          <AText w={600} size="item">
            {name}
          </AText>
          <AText size="detail">{t('quoteResource.itemsFromSupplier', { count: items.length, name })}</AText>
          {commission && (
            <Tag label={t('quoteResource.commissionUsedTag', { rate: commission.rate })} tone="green" />
          )}
        </View>
      </GlassCard>
      {items.map((item) => (
        <ReviewItem key={item.supplierArticleId} item={item} link={link} />
      ))}
    </>
  );
}

function ReviewItem({ item, link }: { item: CartItem; link: ResourceLink }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const format = useAmountFormat();
  // Falls back on the price that came with the cart when no live one is known. The label then says
  // that it is the last known price, and the figure is dimmed.
  const { price, currency, isLive } = link.priceOf(item);
  const offer = link.offers.get(item.supplierArticleId);
  // An item whose offer has arrived shows its price at once, even if the check as a whole is still
  // marked as running.
  const isChecking = link.checking.prices && !offer;
  // Without alternates the item shows one plain price. With them it becomes a hand of cards, where
  // the supplier of the cart must come first, since the first is the one marked as primary.
  const alternates = item.alternateSuppliers ?? [];
  // The unit may be missing; the filter then drops it, so that a quantity of 3 reads "3" with no
  // trailing space.
  const { packagingUnitLabel: unit } = item;
  return (
    <GlassCard>
      <View style={styles.row}>
        <View style={{ flex: 1 }}>
          <AText w={600} size="item" numberOfLines={1}>
            {item.supplierArticleLabel}
          </AText>
          <AText size="detail" style={{ color: palette.muted }}>
            {`${t('quoteResource.quantityLabel')} : ${[item.quantity, unit && unitLabel(unit, t)].filter(Boolean).join(' ')}`}
          </AText>
        </View>
        <LinkText
          label={t('quoteResource.removeSupplierAction')}
          color={palette.red.accent}
          onPress={() => link.removeItem(item.supplierArticleId)}
        />
      </View>
      {alternates.length === 0 ? (
        <View style={{ marginTop: 8 }}>
          <AText size="caption" style={{ color: palette.muted }}>
            {t(isLive ? 'reappro.livePriceLabel' : 'reappro.lastKnownPriceLabel')}
          </AText>
          <AText w={700} size="lead" style={!isLive && { opacity: 0.6 }}>
            {isChecking ? t('quoteResource.priceCheckingLabel') : format(price, currency)}
          </AText>
          {offer?.availability === 'RUPTURE' && <Tag label={t('reappro.availNon')} tone="red" />}
        </View>
      ) : (
        <Hand
          suppliers={[link.supplierOf(item), ...alternates]}
          offers={link.offers}
          first={{ price, currency }}
        />
      )}
      {!link.isSingle && (
        <View style={{ marginTop: 10 }}>
          <LinkText label={t('quoteForm.addAnotherSupplier')} onPress={() => link.addAlternate(item)} />
        </View>
      )}
    </GlassCard>
  );
}

/**
 * Edits the suppliers of one line. Removal is offered only while more than one is left, so the
 * line keeps a supplier; removeManaged holds to the same rule.
 */
function Managed({ link }: { link: ResourceLink }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const [front, setFront] = useState(0);
  const { managed, offers } = link;
  // Keeps the index within the list if it has become shorter: a front of 2 with 2 suppliers left
  // gives 1.
  const shown = Math.min(front, managed.length - 1);
  return (
    <>
      <SectionLabel>{t('quoteResource.suppliersSectionTitle')}</SectionLabel>
      <GlassCard>
        <Hand suppliers={managed} offers={offers} front={shown} onChangeFront={setFront} />
        {managed.length > 1 && (
          <LinkText
            label={t('quoteResource.removeSupplierAction')}
            color={palette.red.accent}
            onPress={() => {
              // Takes the clamped index, so the supplier that goes is the one on the card in
              // front.
              link.removeManaged(managed[shown]!.supplierArticleId);
              // The places shift after a removal, so the hand starts again from the primary
              // supplier.
              setFront(0);
            }}
          />
        )}
      </GlassCard>
    </>
  );
}

/**
 * Give front and onChangeFront together to hold the position outside, as Managed does, or neither
 * to let the hand keep its own.
 */
interface HandProps {
  /**
   * Order matters: the first is the primary one.
   */
  suppliers: ResourceSupplier[];
  /**
   * Looked up by supplierArticleId; a supplier without an entry still gets a card.
   */
  offers: ReadonlyMap<string, SupplierOffer>;
  /** What the first one asks, known also without an offer. */
  first?: Pick<SupplierOffer, 'price' | 'currency'>;
  front?: number;
  onChangeFront?: (index: number) => void;
}

function Hand({ suppliers, offers, first, front, onChangeFront }: HandProps) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const format = useAmountFormat();
  // Used only when no front is given. The choice is made with ??, so a front of 0 from the parent
  // counts as given.
  const [own, setOwn] = useState(0);
  const cards = suppliers.map((supplier, index): SupplierCard => {
    const offer = offers.get(supplier.supplierArticleId);
    // Only RUPTURE makes a card red. A missing offer and any other availability both read as
    // unknown, so no card promises that the goods are in stock.
    const isSoldOut = offer?.availability === 'RUPTURE';
    // The first card prefers the price handed in, the others use their offer. With no offers and a
    // first price of 500, card one shows 500 and card two says that the price is unknown. The
    // default covers undefined, and a null from an offer ends in the same label; a price of 0 is
    // formatted as a price.
    const { price = null, currency } = (index === 0 && first) || offer || {};
    return {
      id: supplier.supplierArticleId,
      tone: isSoldOut ? 'red' : 'grey',
      initial: initialOf(supplier.supplierBusinessName),
      name: supplier.supplierBusinessName,
      subtitle: supplier.supplierArticleLabel,
      priceLabel: price === null ? t('reappro.priceUnknown') : format(price, currency),
      availLabel: t(isSoldOut ? 'reappro.availNon' : 'reappro.availInconnu'),
    };
  });
  return (
    <>
      <SupplierHand
        items={cards}
        front={front ?? own}
        onChangeFront={onChangeFront ?? setOwn}
        onFrontPress={() => {}}
        primaryLabel={t('reappro.primarySupplierTag')}
        // The quote keeps the first one, whichever is looked at.
        primary={0}
      />
      <AText size="detail" style={{ color: palette.muted, textAlign: 'center', marginVertical: 8 }}>
        {t('reappro.handCaption', { count: suppliers.length })}
      </AText>
    </>
  );
}

const styles = StyleSheet.create({
  spinner: { marginTop: 20 },
  filters: { alignItems: 'flex-end', marginHorizontal: 24, marginVertical: 8 },
  supplier: { flexDirection: 'row', gap: 12, alignItems: 'center' },
  row: { flexDirection: 'row', gap: 12, alignItems: 'flex-start' },
});
