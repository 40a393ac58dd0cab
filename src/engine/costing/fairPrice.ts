export interface Margin {
  amount: number;
  rate: number;
  /** Whether it keeps at least what a healthy business keeps. */
  isSufficient: boolean;
}

export interface PriceFigures {
  /** One unit with its part of what running the business costs. */
  fullCost: number;
  /** Over the unit cost alone. */
  simpleMargin: Margin;
  /** Over the full cost. */
  fullMargin: Margin;
  /** The lowest price at which the full cost leaves the minimum margin; null when no rate gives one. */
  fairPrice: number | null;
}

/** What a selling price leaves of an article whose cost is known. */
export function computePriceFigures({
  price,
  unitCost,
  operationalCost,
  minimumRate,
  hasCents = false,
}: {
  price: number;
  unitCost: number;
  operationalCost: number;
  minimumRate: number;
  /** Whether the currency is counted in cents: a whole cedi less can be all that was to be earned. */
  hasCents?: boolean;
}): PriceFigures {
  const fullCost = unitCost + operationalCost;
  const hasPrice = minimumRate >= 0 && minimumRate < 1;
  // Not 1,411.76 naira.
  const parts = hasCents && fullCost < 100 ? 100 : 1;
  const fairPrice = hasPrice ? Math.round((fullCost / (1 - minimumRate)) * parts) / parts : null;
  // The fair price is rounded: whoever has taken it asks enough, also when the exact rate lies just below.
  const isFair = fairPrice !== null && price > 0 && price >= fairPrice;
  const margin = (cost: number): Margin => {
    const rate = price > 0 ? (price - cost) / price : 0;
    return { amount: price - cost, rate, isSufficient: isFair || rate >= minimumRate };
  };
  return { fullCost, simpleMargin: margin(unitCost), fullMargin: margin(fullCost), fairPrice };
}
