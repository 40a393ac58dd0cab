import type { PublicBoutiqueBusiness } from '@/api/shop';
import { useTranslation } from '@/i18n/I18nProvider';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { splitCart } from '@/services/shop/cart';
import type { Shop } from './useShop';

/** Where the cart goes from the shop: to a checkout, or back to the quote for which it was filled. */
export function useHandOff(business: PublicBoutiqueBusiness, { cart, emptyCart }: Shop) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const { reapproFor, resourceLinkFor } = useParams<'Boutique'>();

  const goOrder = () => {
    const { productLines, serviceLines } = splitCart(cart);
    const { id: businessId, name: businessName, certificationStatus, currency } = business;
    const seller = { businessId, businessName, certificationStatus, currency, reapproFor };
    if (productLines.length > 0) {
      navigation.navigate('Commander', {
        ...seller,
        cartLines: productLines,
        pendingServiceLines: serviceLines.length > 0 ? serviceLines : undefined,
      });
    } else if (serviceLines.length > 0) {
      navigation.navigate('DemanderCheckout', { ...seller, serviceLines });
    }
  };

  const giveBackResources = () => {
    if (!resourceLinkFor) return;
    emptyCart();
    const chosenSupplierCart = {
      supplierBusinessId: business.id,
      supplierBusinessName: business.name,
      currency: business.currency,
      items: cart.map(({ article, quantity }) => ({
        supplierArticleId: article.id,
        supplierArticleLabel: article.name,
        unitPrice: article.selling_price,
        packagingUnitLabel: article.unit_of_measure ?? null,
        quantity,
      })),
    };
    navigation.popTo('QuoteResourceLink', { ...resourceLinkFor, chosenSupplierCart }, { merge: true });
  };

  return {
    goOrder,
    giveBackResources,
    /** Of the cart in the page. Whoever fills it for a quote is told to confirm it: that must not lead to an order. */
    cartAction: resourceLinkFor
      ? { label: t('quoteForm.validateResourceCartButton'), onPress: giveBackResources }
      : { label: t('commander.submitButton'), onPress: goOrder },
  };
}
