import type { BusinessRow, ExpenseRow, FinancialMovementRow } from '@/db/rows';
import type { DashboardSummary } from '@/services/home/figures';
import type { Shop } from './days';
import { rowsIn, serverRecords } from './serverRecords';

const SIGNS: Partial<Record<string, number>> = {
  SALE_PAYMENT: 1,
  DEBT_PAYMENT: 1,
  SALE_CANCELLATION: -1,
  CHANGE_RETURN: -1,
};

/** Phones that hold the same records show the same figures, and the money is that of the service's ledger. */
export async function findWrongFigures(shop: Shop): Promise<string[]> {
  const server = serverRecords(shop);
  const business = rowsIn<BusinessRow>(server, 'BUSINESS').find(({ id }) => id === shop.businessId);
  const paidFromTill = rowsIn<ExpenseRow>(server, 'EXPENSE')
    .filter((expense) => expense.expense_status === 'ACTIVE' && !expense.network_order_id)
    .reduce((sum, expense) => sum + expense.amount, 0);
  const collected = rowsIn<FinancialMovementRow>(server, 'FINANCIAL_MOVEMENT')
    .filter((movement) => movement.movement_status === 'ACTIVE')
    .reduce(
      (sum, movement) => sum + (SIGNS[movement.movement_type] ?? 0) * movement.amount,
      business?.link_expenses_to_cash ? -paidFromTill : 0,
    );
  const shown: DashboardSummary[] = [];
  for (const { app } of shop.phones) shown.push(await app.getDashboardSummary(shop.businessId, 'MONTH'));
  const texts = shown.map((figures) => JSON.stringify(figures, (_, value) => rounded(value)));
  return [
    ...texts.slice(1).flatMap((text) => (text === texts[0] ? [] : [`figures differ: ${texts[0]}, ${text}`])),
    ...shown.flatMap(({ encaisse }) =>
      rounded(encaisse) === rounded(collected)
        ? []
        : [`a phone shows ${encaisse} collected, the ledger ${collected}`],
    ),
  ];
}

const rounded = (value: unknown) => (typeof value === 'number' ? Math.round(value) : value);
