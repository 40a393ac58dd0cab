/*
 * Works out an article's margin under assumed costs, price and quantity, next to the margin by its
 * real figures. `simulateScenario` reads the article and its recipe, swaps in the overrides and
 * runs both versions through the same formulas, so the two differ by the overrides alone. It
 * writes nothing; keeping a result takes a separate call to `persistSimulation`.
 */
import { getDatabase } from '@/db/connection';
import { generateId, nowISO } from '@/db/ids';
import { insertRow } from '@/db/writeRow';
import { getArticleById } from '@/services/catalogue/articles';
import { computeMargin, computeMaterialCost, type MarginFigures } from './costFormulas';
import { getRecipeCosts } from './recipes';

/** What a simulation tries in place of the real figures. */
export interface SimulationOverrides {
  /** By component; one that is named without a cost adds nothing. */
  componentCostOverrides?: Record<string, number | null | undefined>;
  sellingPriceOverride?: number;
  quantitySoldOverride?: number;
}

export interface SimulationResult {
  margin: MarginFigures;
  /** Null without a quantity. */
  projectedProfit: number | null;
  /** Null without a recipe. */
  comparedToReal: { marginRateDelta: number } | null;
}

export interface KeptSimulation {
  businessId: string;
  articleId: string | null;
  label: string | null;
  overrides: SimulationOverrides;
  result: SimulationResult;
}

export async function simulateScenario(
  articleId: string,
  {
    componentCostOverrides: costs = {},
    sellingPriceOverride,
    quantitySoldOverride: quantity,
  }: SimulationOverrides,
): Promise<SimulationResult | null> {
  const article = await getArticleById(articleId);
  if (!article) return null;
  const recipe = await getRecipeCosts(articleId);
  // `hasOwn` tells a component named with null or undefined, whose cost becomes null, from one
  // that isn't named and keeps its real cost. The yield factor stays as it was.
  const simulated = recipe.map((line) =>
    Object.hasOwn(costs, line.componentId) ? { ...line, unitCost: costs[line.componentId] ?? null } : line,
  );
  // `??` lets a price of 0 count as an override.
  const margin = computeMargin(computeMaterialCost(simulated), sellingPriceOverride ?? article.selling_price);
  const real = computeMargin(computeMaterialCost(recipe), article.selling_price);
  // A quantity of 0 gives a profit of 0, not null. The delta is positive when the simulated margin
  // rate is the higher one.
  return {
    margin,
    projectedProfit: quantity === undefined ? null : margin.marginAmount * quantity,
    comparedToReal: recipe.length === 0 ? null : { marginRateDelta: margin.marginRate - real.marginRate },
  };
}

/**
 * Both objects are stored as JSON text, so a component cost given as null is kept while one given
 * as undefined is left out.
 */
export async function persistSimulation(simulation: KeptSimulation): Promise<void> {
  await insertRow(await getDatabase(), 'economic_simulations', {
    id: generateId(),
    business_id: simulation.businessId,
    article_id: simulation.articleId,
    label: simulation.label,
    input_overrides: JSON.stringify(simulation.overrides),
    computed_result: JSON.stringify(simulation.result),
    created_at: nowISO(),
  });
}
