import type { StockState } from '@/services/catalogue/stock';
import type { AubePalette } from '@/ui/palettes';

export const STOCK_STATES = {
  NORMAL: { text: 'stock.stateNormal', tone: 'green' },
  LOW: { text: 'stock.stateLow', tone: 'amber' },
  OUT: { text: 'stock.stateOut', tone: 'red' },
} as const;

/** The colour of a stock figure, and the two that tint the block it stands on. */
export function stockColors(
  palette: AubePalette,
  state: StockState,
): { text: string; fill: [string, string] } {
  if (state === 'NORMAL') return { text: palette.brand, fill: [palette.brandSoft, palette.brandSoft2] };
  const { accent, bg, bg2 } = state === 'LOW' ? palette.amber : palette.red;
  return { text: accent, fill: [bg, bg2] };
}
