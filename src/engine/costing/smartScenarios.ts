/*
 * Derives pricing advice from a cost, a price and recent sales, without touching the database. The
 * healthy price is the base for the tipping point, the combined path and the first scenario.
 * `generateSmartScenarios` tests three independent conditions and returns what applies, in a fixed
 * order: price, dearer components, quantity. Texts are given as keys with their variables, so
 * translating is left to the caller.
 */
import type { TextKey } from '@/i18n/texts';
import type { TextParams } from '@/i18n/translate';

/** The part of the price that a healthy margin keeps. */
const HEALTHY_RATE = 0.3;

/** A ready-made way to a better margin. */
export interface SmartScenario {
  id: 'HEALTHY_PRICE' | 'PRICE_INCREASE_ALERT' | 'SELL_MORE';
  titleKey: TextKey;
  descriptionKey: TextKey;
  descriptionVars: TextParams;
  impactType: 'CALCULE' | 'ESTIME';
  effortLevel: 'FACILE' | 'MODERE' | 'VARIABLE';
  /** What the person would change. */
  variableType: 'PRICE' | 'DAILY_QUANTITY' | null;
  /**
   * Read it by `variableType`: a price for PRICE, a number of units for DAILY_QUANTITY, and a mere
   * 0 where that is null.
   */
  suggestedValue: number;
  /**
   * For one unit sold, also in the scenario about selling more.
   */
  projectedMarginAmount: number;
  isInformational?: boolean;
  linkToCertification?: boolean;
}

export interface CombinedPath {
  priceIncrease: number;
  costDecrease: number;
  newPrice: number;
  newCost: number;
}

export interface ScenarioInput {
  cost: number;
  price: number;
  components: readonly { name: string; hasRecentPriceIncrease: boolean }[];
  /** Null while nothing was sold lately. */
  averageDailySales: number | null;
}

/**
 * The margin is a part of the price, not of the cost, so the cost is divided by 0.7 rather than
 * multiplied by 1.3: a cost of 700 gives 1,000, of which 300 is 30 %.
 */
export const computePriceForHealthyMargin = (cost: number): number => cost / (1 - HEALTHY_RATE);

/** The price below which the margin stops being healthy. */
export const computeTippingPoint = computePriceForHealthyMargin;

/** Half the way by a higher price, half by a lower cost; null when the price is healthy already. */
export function computeCombinedPath(cost: number, price: number): CombinedPath | null {
  const gap = computePriceForHealthyMargin(cost) - price;
  if (gap <= 0) return null;
  // With a cost of 700 and a price of 900 the gap is 100, so the path leads to a price of 950 and
  // a cost of 650. That keeps 300 of 950, a little over 30 %, because a lower cost also lowers the
  // healthy price.
  const half = gap / 2;
  return {
    priceIncrease: half,
    costDecrease: half,
    newPrice: price + half,
    newCost: Math.max(cost - half, 0),
  };
}

export function generateSmartScenarios({
  cost,
  price,
  components,
  averageDailySales,
}: ScenarioInput): SmartScenario[] {
  const scenarios: SmartScenario[] = [];
  const healthyPrice = computePriceForHealthyMargin(cost);
  // A price exactly at the healthy one gets no advice, in line with `computeCombinedPath`.
  if (healthyPrice > price) {
    scenarios.push({
      id: 'HEALTHY_PRICE',
      titleKey: 'simulator.scenarioHealthyPriceTitle',
      descriptionKey: 'simulator.scenarioHealthyPriceDesc',
      descriptionVars: {},
      impactType: 'CALCULE',
      effortLevel: 'FACILE',
      variableType: 'PRICE',
      suggestedValue: healthyPrice,
      projectedMarginAmount: healthyPrice - cost,
    });
  }
  const dearer = components.filter((component) => component.hasRecentPriceIncrease).map(({ name }) => name);
  if (dearer.length > 0) {
    // The zeros are placeholders: this entry warns about costs and proposes no value, which
    // `isInformational` marks.
    scenarios.push({
      id: 'PRICE_INCREASE_ALERT',
      ...describeIncrease(dearer),
      impactType: 'CALCULE',
      effortLevel: 'MODERE',
      variableType: null,
      suggestedValue: 0,
      projectedMarginAmount: 0,
      isInformational: true,
    });
  }
  if (averageDailySales !== null && averageDailySales > 0) {
    // Suggests a fifth of the daily sales in whole units, and at least one: 12 a day gives 2.4, so
    // 2, while 2 a day gives 0.4, which would round to 0 and becomes 1.
    scenarios.push({
      id: 'SELL_MORE',
      titleKey: 'simulator.scenarioSellMoreTitle',
      descriptionKey: 'simulator.scenarioSellMoreDesc',
      descriptionVars: {},
      impactType: 'ESTIME',
      effortLevel: 'VARIABLE',
      variableType: 'DAILY_QUANTITY',
      suggestedValue: Math.max(Math.round(averageDailySales * 0.2), 1),
      projectedMarginAmount: price - cost,
      linkToCertification: true,
    });
  }
  return scenarios;
}

/**
 * Expects at least one name, which the caller has checked; one name fills `name`, several are
 * joined into `names`, as the two texts take different variables.
 */
function describeIncrease(
  names: readonly string[],
): Pick<SmartScenario, 'titleKey' | 'descriptionKey' | 'descriptionVars'> {
  return names.length === 1
    ? {
        titleKey: 'simulator.scenarioReduceIncreasedCostTitle',
        descriptionKey: 'simulator.scenarioReduceIncreasedCostDesc',
        descriptionVars: { name: names[0]! },
      }
    : {
        titleKey: 'simulator.scenarioMultipleIncreasesTitle',
        descriptionKey: 'simulator.scenarioMultipleIncreasesDesc',
        descriptionVars: { names: names.join(', ') },
      };
}
