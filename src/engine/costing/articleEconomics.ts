import { getArticleById } from '@/services/catalogue/articles';
import { computeAverageBatchUnitCost } from './batchProductions';
import { computeMargin, computeMaterialCost, type MarginFigures } from './costFormulas';
import { computeAverageOperationalCostPerSale } from './operationalCost';
import { countYieldObservations, getRecipeCosts } from './recipes';

export interface ArticleEconomics {
  articleId: string;
  /** How well founded the cost is: 1 none, 2 from batches, 3 from a recipe, 4 from one whose yield was observed. */
  maturityLevel: 1 | 2 | 3 | 4;
  /** Over the material cost; null without one. */
  margin: MarginFigures | null;
  operationalCostPerSale: number;
  /** Over the material cost and what running the business adds to it. */
  fullMargin: MarginFigures | null;
}

export async function computeArticleEconomics(articleId: string): Promise<ArticleEconomics | null> {
  const article = await getArticleById(articleId);
  if (!article) return null;
  const { cost, maturityLevel } = await findCost(articleId);
  if (cost === null) {
    return { articleId, maturityLevel: 1, margin: null, operationalCostPerSale: 0, fullMargin: null };
  }
  const operationalCostPerSale = await computeAverageOperationalCostPerSale(article.business_id);
  return {
    articleId,
    maturityLevel,
    margin: computeMargin(cost, article.selling_price),
    operationalCostPerSale,
    fullMargin: computeMargin(cost + operationalCostPerSale, article.selling_price),
  };
}

async function findCost(articleId: string): Promise<{ cost: number | null; maturityLevel: 2 | 3 | 4 }> {
  const recipe = await getRecipeCosts(articleId);
  if (recipe.length === 0) return { cost: await computeAverageBatchUnitCost(articleId), maturityLevel: 2 };
  const isObserved = (await countYieldObservations(articleId)) > 0;
  return { cost: computeMaterialCost(recipe), maturityLevel: isObserved ? 4 : 3 };
}
