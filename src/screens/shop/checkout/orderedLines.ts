import { type CartLine, lineTotal } from '@/services/shop/cart';

/** "- 2 x Riz — 1 400 F", as the seller reads it. */
export const orderedLines = (lines: readonly CartLine[], money: (amount: number) => string): string[] =>
  lines.map((line) => `- ${line.quantity} x ${line.article.name} — ${money(lineTotal(line))}`);
