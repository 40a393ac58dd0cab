import { useEffect, useState } from 'react';
import { getBoutiqueBySlug, type PublicBoutique } from '@/api/shop';
import { useTranslation } from '@/i18n/I18nProvider';
import { ComingSoon } from '@/navigation/ComingSoon';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { HeroButton } from '@/ui/buttons';
import { FormFrame } from '@/ui/FormFrame';
import { AubeHeader } from '@/ui/header';
import { ListCard } from '@/ui/ListCard';
import { ListRow } from '@/ui/ListRow';
import { LoadingBars } from '@/ui/LoadingBars';
import { Notice } from '@/ui/notices';
import { AubeScreen } from '@/ui/screen';
import { showAnswer } from '@/ui/showAnswer';
import { AText } from '@/ui/text';
import { useAmountFormat } from '@/ui/useAmountFormat';

/** An online shop. So far it only serves to choose the resources of a quote; otherwise it is a title. */
export function BoutiqueScreen() {
  const { t } = useTranslation();
  const { resourceLinkFor } = useParams<'Boutique'>();
  if (resourceLinkFor) return <ResourceShop />;
  return (
    <AubeScreen>
      <AubeHeader title={t('boutique.title')} screen="Boutique" />
      <ComingSoon />
    </AubeScreen>
  );
}

/** The shop's articles: each touch puts one more into the cart. */
function ResourceShop() {
  const { t } = useTranslation();
  const format = useAmountFormat();
  const navigation = useNavigation();
  const { slug, resourceLinkFor } = useParams<'Boutique'>();
  const [shop, setShop] = useState<PublicBoutique | null>(null);
  const [error, setError] = useState<string | null>(null);
  const [cart, setCart] = useState<Record<string, number>>({});
  useEffect(
    () =>
      showAnswer(getBoutiqueBySlug(slug), ({ data, errorMessage }) => {
        setShop(data ?? null);
        setError(errorMessage ?? null);
      }),
    [slug],
  );
  const priceOf = (article: PublicBoutique['articles'][number]) =>
    Number(article.promoPrice) || Number(article.selling_price);
  const chosen = (shop?.articles ?? []).filter((article) => cart[article.id]);
  const giveBack = ({ business }: PublicBoutique) =>
    navigation.popTo(
      'QuoteResourceLink',
      {
        ...resourceLinkFor!,
        chosenSupplierCart: {
          supplierBusinessId: business.id,
          supplierBusinessName: business.name,
          items: chosen.map((article) => ({
            supplierArticleId: article.id,
            supplierArticleLabel: article.name,
            unitPrice: priceOf(article),
            packagingUnitLabel: article.unit_of_measure ?? null,
            quantity: cart[article.id]!,
          })),
        },
      },
      { merge: true },
    );
  return (
    <AubeScreen>
      <AubeHeader title={shop?.business.name ?? t('boutique.title')} screen="Boutique" />
      <FormFrame
        error={error}
        bar={
          chosen.length > 0 && (
            <>
              <AText size="message" style={{ textAlign: 'center', marginBottom: 8 }}>
                {t('quoteResource.cartCount', { count: chosen.length })}
              </AText>
              <HeroButton label={t('quoteResource.validateCart')} onPress={() => shop && giveBack(shop)} />
            </>
          )
        }
      >
        <Notice tone="green">{t('quoteForm.resourceLinkModeBanner')}</Notice>
        {shop ? (
          <ListCard mt={14}>
            {shop.articles.map((article) => (
              <ListRow
                key={article.id}
                label={`${article.name}, ${format(priceOf(article))}`}
                title={article.name}
                subtitle={cart[article.id] ? `× ${cart[article.id]}` : null}
                amount={format(priceOf(article))}
                selected={Boolean(cart[article.id])}
                repeats
                onPress={() =>
                  setCart((before) => ({ ...before, [article.id]: (before[article.id] ?? 0) + 1 }))
                }
              />
            ))}
          </ListCard>
        ) : (
          !error && <LoadingBars />
        )}
      </FormFrame>
    </AubeScreen>
  );
}
