import { getStockAlerts } from '@/services/home/figures';
import { localRule } from './localRule';

export const restockRule = localRule({ id: 'RULE_RESTOCK', domain: 'VENTES' }, async (businessId) => {
  const alerts = await getStockAlerts(businessId);
  return alerts.map(({ articleId, articleName, currentStock, threshold, isOutOfStock }) => ({
    deterministicKey: `obs-restock-${articleId}`,
    severity: isOutOfStock ? 85 : 65,
    target: { screen: 'StockCard', articleId },
    payload: { articleName, stock: currentStock, threshold },
    explanationChain: [isOutOfStock ? 'Stock epuise' : 'Stock sous le seuil'],
  }));
});
