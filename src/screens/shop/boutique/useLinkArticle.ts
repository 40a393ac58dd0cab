import type { PublicBoutiqueArticle, PublicBoutiqueBusiness } from '@/api/shop';
import { getDatabase } from '@/db/connection';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { addSupplierLink } from '@/services/catalogue/supplierLinks';
import { useSubmission } from '@/ui/useSubmission';

/** Makes the shop a supplier of one of the buyer's own articles, and goes back to where that is restocked. */
export function useLinkArticle(
  business: PublicBoutiqueBusiness,
  article: PublicBoutiqueArticle,
  close: () => void,
) {
  const navigation = useNavigation();
  const { slug, linkArticleFor } = useParams<'Boutique'>();
  const { busy, error, submit } = useSubmission();
  const link = () =>
    submit(async () => {
      if (!linkArticleFor) return;
      const { businessId, userId, articleId } = linkArticleFor;
      const db = await getDatabase();
      await db.transaction((tx) =>
        addSupplierLink(tx, {
          articleId,
          businessId,
          supplierBusinessId: business.id,
          supplierName: business.name,
          supplierSlug: slug,
          supplierArticleId: article.id,
          supplierArticleLabel: article.name,
          packagingUnitLabel: article.unit_of_measure,
          actingUserId: userId,
        }),
      );
      close();
      navigation.popTo('ReapproEntry', { businessId, userId, articleId }, { merge: true });
    });
  return { busy, error, link };
}
