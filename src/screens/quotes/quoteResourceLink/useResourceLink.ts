/*
 * Holds the state behind the search for a quote's goods and decides where the outcome goes. A
 * chosen cart arrives through the route's params, is moved into state, and starts two requests:
 * live prices and commission programs. Confirming then ends in one of three ways: new lines for
 * the quote form, an alternate handed to the screen that asked for it, or one more entry among the
 * managed suppliers. Those entries reach the form only when saveManaged is called.
 */
import { CommonActions, useRoute } from '@react-navigation/native';
import { useEffect, useState } from 'react';
import type { CommissionProgram } from '@/api/commissions';
import type { SearchCandidate } from '@/api/discovery';
import { useTranslation } from '@/i18n/I18nProvider';
import type { ChosenSupplierCart, ResourceSupplier } from '@/navigation/params/quotes';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { useSupplierSearch } from '@/screens/network/search/useSupplierSearch';
import { useSession } from '@/services/accounts/session';
import { askSupplierOffers, type SupplierOffer } from '@/services/catalogue/supplierOffers';
import { isForeign } from '@/services/shop/money';
import { showAnswer } from '@/ui/showAnswer';
import { useCommission } from './useCommission';

/**
 * Alternates are gathered on this screen, one by one, after the cart has come from the shop.
 */
export type CartItem = ChosenSupplierCart['items'][number] & { alternateSuppliers?: ResourceSupplier[] };
type Cart = Omit<ChosenSupplierCart, 'items'> & { items: CartItem[] };
type Offers = ReadonlyMap<string, SupplierOffer>;

/** Finds goods of other businesses for a quote, and who else has them. */
export function useResourceLink() {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const { currency: own } = useSession();
  // Given to the screen that addAlternate opens, so that its answer can be addressed to this very
  // route.
  const { key } = useRoute();
  const params = useParams<'QuoteResourceLink'>();
  const { businessId, userId, addSupplierForCartItem, manageSuppliersFor } = params;
  const [cart, setCart] = useState<Cart | null>(null);
  const [offers, setOffers] = useState<Offers>(new Map());
  const [isCheckingPrices, setCheckingPrices] = useState(false);
  const { commission, programs, ...commissions } = useCommission(businessId);
  const [notice, setNotice] = useState<string | null>(null);
  // A working copy: the param only seeds it, and leaving without saving changes nothing on the
  // quote.
  const [managed, setManaged] = useState(manageSuppliersFor?.suppliers ?? []);

  // Merges by article, a newer offer replacing an older one. The functional form keeps answers
  // that arrive close together from overwriting each other.
  const hold = (found: Offers) => setOffers((known) => new Map([...known, ...found]));

  const { chosenSupplierCart, mergedAlternateForCartItem } = params;
  // Takes the cart out of the params, so that it is consumed once. Clearing the param runs the
  // effect again, and the first line ends that run.
  useEffect(() => {
    if (!chosenSupplierCart) return;
    navigation.setParams({ chosenSupplierCart: undefined });
    const { supplierBusinessId, items } = chosenSupplierCart;
    setCart(chosenSupplierCart);
    // Prices of an earlier cart must not pass for live ones in this cart.
    setOffers(new Map());
    setNotice(null);
    setCheckingPrices(true);
    showAnswer(askSupplierOffers(items.map((item) => ({ supplierBusinessId, ...item }))), (found) => {
      hold(found);
      setCheckingPrices(false);
    });
    // This drops the commission of the previous supplier as well.
    commissions.lookFor(supplierBusinessId);
  }, [chosenSupplierCart]);

  // Runs in the screen that asked for another supplier, when that answer comes back. If the item
  // is no longer in the cart, nothing matches and the items stay as they were.
  useEffect(() => {
    if (!mergedAlternateForCartItem) return;
    navigation.setParams({ mergedAlternateForCartItem: undefined });
    const { sourceArticleId, alternate } = mergedAlternateForCartItem;
    setCart(
      (before) =>
        before && {
          ...before,
          items: before.items.map((item) =>
            item.supplierArticleId === sourceArticleId
              ? { ...item, alternateSuppliers: [...(item.alternateSuppliers ?? []), alternate] }
              : item,
          ),
        },
    );
    showAnswer(askSupplierOffers([alternate]), hold);
  }, [mergedAlternateForCartItem]);

  // Asks again once the cart is gone, because taking a cart in emptied the offers. The offers are
  // left out of the dependencies, so a supplier who gives no answer is not asked in a loop.
  useEffect(() => {
    const unknown = managed.filter((supplier) => !offers.has(supplier.supplierArticleId));
    if (!cart && unknown.length > 0) return showAnswer(askSupplierOffers(unknown), hold);
  }, [managed, cart]);

  const search = useSupplierSearch(businessId);

  // An offer whose price is null or 0 does not count as live. With a cart price of 100, an offer
  // of 250 gives 250 and live; an offer without a price gives 100, not live, yet still in the
  // offer's currency if it names one.
  const priceOf = (item: CartItem): { price: number; currency?: string | null; isLive: boolean } => {
    const offer = offers.get(item.supplierArticleId);
    const currency = offer?.currency ?? cart?.currency;
    return offer?.price
      ? { price: offer.price, currency, isLive: true }
      : { price: item.unitPrice, currency, isLive: false };
  };

  // Needs the cart, so confirm calls it before clearing the cart. The commission chosen for the
  // supplier goes on each of the cart's goods.
  const supplierOf = (item: CartItem): ResourceSupplier => ({
    supplierBusinessId: cart!.supplierBusinessId,
    supplierBusinessName: cart!.supplierBusinessName,
    supplierArticleId: item.supplierArticleId,
    supplierArticleLabel: item.supplierArticleLabel,
    packagingUnitLabel: item.packagingUnitLabel,
    commissionProgramId: commission?.commissionProgramId ?? null,
    commissionLinkToken: commission?.commissionLinkToken ?? null,
  });

  const isSingle = Boolean(addSupplierForCartItem || manageSuppliersFor);
  const count = cart?.items.length ?? 0;

  // canConfirm waits for the commission to be settled, since supplierOf would otherwise write null
  // for it.
  return {
    search,
    cart,
    offers,
    checking: { prices: isCheckingPrices, commission: commissions.isLooking },
    programs,
    commission,
    notice,
    managed,
    isSingle,
    isManaging: Boolean(manageSuppliersFor),
    single: addSupplierForCartItem ?? manageSuppliersFor,
    canConfirm: count > 0 && !programs && !commissions.isLooking && (!isSingle || count === 1),
    priceOf,
    supplierOf,
    openShop: ({ boutiqueSlug: slug, matchedArticleId }: SearchCandidate) => {
      if (!slug) return setNotice(t('reappro.noBoutiqueForBusiness'));
      navigation.navigate('Boutique', {
        slug,
        openDetailArticleId: matchedArticleId ?? undefined,
        resourceLinkFor: { businessId, userId },
      });
    },
    /** Without a program the quote goes on with no commission. */
    finalizeCommission: (program?: CommissionProgram) => commissions.choose(program, cart?.items),
    // Removing the last item leaves an empty cart, not null: the review stays and confirming is
    // blocked.
    removeItem: (articleId: string) =>
      setCart(cart && { ...cart, items: cart.items.filter((item) => item.supplierArticleId !== articleId) }),
    // Pushes a second copy of this screen on top, so the cart here stays alive underneath.
    addAlternate: (item: CartItem) =>
      navigation.push('QuoteResourceLink', {
        businessId,
        userId,
        addSupplierForCartItem: {
          sourceArticleId: item.supplierArticleId,
          resourceName: item.supplierArticleLabel,
          quantity: item.quantity,
          returnToRouteKey: key,
        },
      }),
    removeManaged: (articleId: string) => {
      if (managed.length > 1) setManaged(managed.filter((one) => one.supplierArticleId !== articleId));
    },
    confirm: () => {
      const [first] = cart?.items ?? [];
      if (!cart || !first) return;
      if (manageSuppliersFor) {
        const added = supplierOf(first);
        // The same article chosen twice is kept once.
        const isKnown = managed.some((one) => one.supplierArticleId === added.supplierArticleId);
        if (!isKnown) setManaged([...managed, added]);
        setCart(null);
        return commissions.forget();
      }
      if (addSupplierForCartItem) {
        const { sourceArticleId, returnToRouteKey } = addSupplierForCartItem;
        const alternate = supplierOf(first);
        // The source aims the params at the route that asked, not at this one, before going back
        // to it.
        navigation.dispatch({
          ...CommonActions.setParams({ mergedAlternateForCartItem: { sourceArticleId, alternate } }),
          source: returnToRouteKey,
        });
        return navigation.goBack();
      }
      // A price in a foreign currency is left null for the trader to type: 10 EUR in a shop that
      // counts in XOF gives no unit price. The cart's supplier comes first, ahead of the
      // alternates.
      const draftResourceLines = cart.items.map((item) => {
        const { price, currency } = priceOf(item);
        return {
          resourceName: item.supplierArticleLabel,
          quantity: item.quantity,
          unitPrice: isForeign(currency, own) ? null : price,
          suppliers: [supplierOf(item), ...(item.alternateSuppliers ?? [])],
        };
      });
      navigation.popTo('QuoteForm', { businessId, userId, draftResourceLines }, { merge: true });
    },
    saveManaged: () =>
      navigation.popTo(
        'QuoteForm',
        {
          businessId,
          userId,
          updatedSuppliersForLineKey: manageSuppliersFor!.lineKey,
          updatedSuppliers: managed,
        },
        { merge: true },
      ),
  };
}

export type ResourceLink = ReturnType<typeof useResourceLink>;
