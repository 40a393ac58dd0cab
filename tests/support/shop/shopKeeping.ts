import { updateBusinessProfile } from '@/services/accounts/businesses';
import { addArticleExternalContent } from '@/services/catalogue/articleLinks';
import { setArticleReservationPrice, setArticleServiceDuration } from '@/services/catalogue/articles';
import type { AddToShop } from '../shop';

/** What the owner has set for the online shop: where else it can be seen, a video, and how services are booked. */
const add: AddToShop = async ({ businessId, userId, articles }) => {
  await updateBusinessProfile(businessId, userId, { facebookUrl: 'www.facebook.com/boutique-awa' });
  await addArticleExternalContent(businessId, articles[0]!.id, 'https://example.org/riz', 'VIDEO', userId);
  const service = articles.find((article) => article.article_type === 'SERVICE');
  if (!service) return;
  await setArticleReservationPrice(service.id, businessId, 200, 50, 12);
  await setArticleServiceDuration(service.id, businessId, 45);
};

export default add;
