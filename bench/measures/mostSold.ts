import { getFrequentlySoldArticles } from '@/services/catalogue/articles';
import type { MakeMeasure } from '../run';

const measure: MakeMeasure = ({ bare, businessId }) => ({
  name: 'Most sold articles of 100,000 sales',
  app: () => getFrequentlySoldArticles(businessId),
  bare: () =>
    bare
      .prepare(
        `SELECT a.*, COUNT(*) AS lines
         FROM sale_items i JOIN sales s ON s.id = i.sale_id JOIN articles a ON a.id = i.article_id
         WHERE s.business_id = ? AND s.sale_status = 'ACTIVE' AND a.status = 'ACTIVE'
         GROUP BY a.id ORDER BY lines DESC, a.created_at DESC LIMIT 10`,
      )
      .all(businessId),
});

export default measure;
