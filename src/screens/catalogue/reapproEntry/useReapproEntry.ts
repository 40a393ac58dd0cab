import { useFocusEffect, useRoute } from '@react-navigation/native';
import { useCallback, useState } from 'react';
import type { SearchCandidate } from '@/api/discovery';
import { getDatabase } from '@/db/connection';
import { useTranslation } from '@/i18n/I18nProvider';
import type { RootParams } from '@/navigation/params';
import { useNavigation } from '@/navigation/useNavigation';
import { useSupplierSearch } from '@/screens/network/search/useSupplierSearch';
import { getArticleById } from '@/services/catalogue/articles';
import {
  getSupplierLinksForArticle,
  removeSupplierLink,
  type SupplierLink,
} from '@/services/catalogue/supplierLinks';
import { askSupplierOffers, type SupplierOffer } from '@/services/catalogue/supplierOffers';
import { showAnswer } from '@/ui/showAnswer';
import { useSubmission } from '@/ui/useSubmission';

const load = async (articleId: string) => ({
  article: await getArticleById(articleId),
  links: await getSupplierLinksForArticle(articleId),
});

const askOffers = (links: SupplierLink[]) =>
  askSupplierOffers(
    links.flatMap(({ supplier_business_id: supplierBusinessId, supplier_article_id: supplierArticleId }) =>
      supplierArticleId ? [{ supplierBusinessId, supplierArticleId }] : [],
    ),
  );

/** The suppliers of one article, what they ask today, and the search for others. */
export function useReapproEntry() {
  const { t } = useTranslation();
  const { businessId, userId, articleId } = useRoute().params as RootParams['ReapproEntry'];
  const navigation = useNavigation();
  const [shown, setShown] = useState<Awaited<ReturnType<typeof load>> | null>(null);
  const [offers, setOffers] = useState<ReadonlyMap<string, SupplierOffer>>(new Map());
  const [front, setFront] = useState(0);
  const { error, submit, showError } = useSubmission();

  const show = (loaded: Awaited<ReturnType<typeof load>>) => {
    setShown(loaded);
    return showAnswer(askOffers(loaded.links), setOffers);
  };
  useFocusEffect(
    useCallback(() => {
      let dropOffers = () => {};
      const drop = showAnswer(load(articleId), (loaded) => {
        dropOffers = show(loaded);
      });
      return () => {
        drop();
        dropOffers();
      };
    }, [articleId]),
  );

  const search = useSupplierSearch(businessId);

  const links = shown?.links ?? [];
  const frontLink = links[Math.min(front, links.length - 1)];
  const tellNoShop = () => showError(t('reappro.noBoutiqueForBusiness'));

  return {
    businessId,
    userId,
    article: shown?.article,
    links,
    offers,
    front: Math.max(0, Math.min(front, links.length - 1)),
    setFront,
    frontLink,
    search,
    message: search.searchError ?? error,
    order: () =>
      submit(async () => {
        const slug = frontLink?.supplier_boutique_slug;
        if (!frontLink || !slug) throw new Error(t('reappro.noBoutiqueForBusiness'));
        navigation.navigate('Boutique', {
          slug,
          openDetailArticleId: frontLink.supplier_article_id ?? undefined,
          reapproFor: { businessId, userId, articleId },
        });
      }),
    remove: () =>
      submit(async () => {
        const db = await getDatabase();
        await db.transaction((tx) => removeSupplierLink(tx, frontLink!.id, businessId, userId));
        show(await load(articleId));
      }),
    openResult: ({ boutiqueSlug: slug, matchedArticleId }: SearchCandidate) => {
      if (!slug) return tellNoShop();
      navigation.navigate('Boutique', {
        slug,
        openDetailArticleId: matchedArticleId ?? undefined,
        linkArticleFor: { businessId, userId, articleId, articleName: shown!.article!.name },
      });
    },
  };
}

export type ReapproEntry = ReturnType<typeof useReapproEntry>;
