import type { ComponentCostHistoryRow } from '@/db/rows';

export interface ComponentCostInput {
  componentId: string;
  /** For one unit of the article, in the component's unit. */
  quantityPerUnit: number;
  /** Null while no price is known. */
  unitCost: number | null;
  /** The part of a bought quantity that can be used. */
  yieldFactor: number;
}

export interface MarginFigures {
  materialCost: number;
  sellingPrice: number;
  marginAmount: number;
  /** A fraction of the price. */
  marginRate: number;
}

const CONFIDENCE_WEIGHT: Record<string, number> = { HIGH: 3, MEDIUM: 2, LOW: 1 };

/** Of prices with the newest first: it counts double. Null without any. */
export function computeWeightedUnitCost(
  prices: readonly Pick<ComponentCostHistoryRow, 'unit_cost' | 'confidence'>[],
): number | null {
  let total = 0;
  let weights = 0;
  prices.forEach(({ unit_cost, confidence }, index) => {
    const weight = (CONFIDENCE_WEIGHT[confidence] ?? 1) * (index === 0 ? 2 : 1);
    total += unit_cost * weight;
    weights += weight;
  });
  return weights === 0 ? null : total / weights;
}

/** What the components of one unit of the article cost; one without a price adds nothing. */
export function computeMaterialCost(lines: readonly ComponentCostInput[]): number {
  return lines.reduce((sum, { quantityPerUnit, unitCost, yieldFactor }) => {
    const needed = yieldFactor > 0 ? quantityPerUnit / yieldFactor : quantityPerUnit;
    return sum + needed * (unitCost ?? 0);
  }, 0);
}

export function computeMargin(materialCost: number, sellingPrice: number): MarginFigures {
  const marginAmount = sellingPrice - materialCost;
  return {
    materialCost,
    sellingPrice,
    marginAmount,
    marginRate: sellingPrice > 0 ? marginAmount / sellingPrice : 0,
  };
}

/** From 1, no cost known, to 4. */
export function deduceMaturityLevel(
  hasCost: boolean,
  observations: number,
  isProven: boolean,
): 1 | 2 | 3 | 4 {
  if (!hasCost) return 1;
  if (observations === 0) return 2;
  return isProven ? 4 : 3;
}
