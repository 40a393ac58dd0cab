import type { Tx } from '@/db/connection';
import { keepHighestCounters } from '@/db/readableNumbers';
import { IS_UNSENT } from '@/db/syncQueue';
import type { EffectivePermissions } from '@/services/accounts/permissions';
import { inShortTurns, type Step } from './shortTurns';
import { PARTLY_UNSENT_SALES } from './unsentSales';

const UNSENT = `(SELECT entity_id FROM sync_queue WHERE ${IS_UNSENT})`;
const BY_OTHERS = `created_by_user_id <> (SELECT id FROM me)`;
const SENT = `id NOT IN ${UNSENT}`;

/** Nothing that belongs to the row still waits to be sent. */
const allSent = (parent: string, child: string, column: string): string =>
  `NOT EXISTS (SELECT 1 FROM ${child} WHERE ${child}.${column} = ${parent}.id AND ${child}.id IN ${UNSENT})`;

const all = (...conditions: string[]): string => conditions.join(' AND ');

/** Which rows of a table leave the phone. */
const LEAVES = {
  customers: all(
    BY_OTHERS,
    SENT,
    allSent('customers', 'customer_notes', 'customer_id'),
    allSent('customers', 'customer_debts', 'customer_id'),
    allSent('customers', 'change_dues', 'customer_id'),
    allSent('customers', 'sales', 'customer_id'),
    allSent('customers', 'quotes', 'customer_id'),
  ),
  customer_notes: all(BY_OTHERS, SENT),
  customer_debts: all(BY_OTHERS, SENT),
  // What was noticed about a debt names the customer and the phone number: it goes when the debt has gone.
  economic_observations: all(
    `rule_id = 'RULE_DEBT_DUE'`,
    SENT,
    `id NOT IN (SELECT 'obs-debtdue-' || id FROM customer_debts)`,
  ),
  // The change of a sale that the user made stays, whoever noted it.
  change_dues: all(
    BY_OTHERS,
    SENT,
    allSent('change_dues', 'change_returns', 'change_due_id'),
    `NOT EXISTS (SELECT 1 FROM sales WHERE sales.id = sale_id AND sales.created_by_user_id = (SELECT id FROM me))`,
  ),
  sales: all(
    BY_OTHERS,
    `id NOT IN (${PARTLY_UNSENT_SALES})`,
    `NOT EXISTS (SELECT 1 FROM change_returns JOIN change_dues ON change_dues.id = change_due_id
       WHERE change_dues.sale_id = sales.id AND change_returns.id IN ${UNSENT})`,
  ),
  sale_items: 'true',
  // Payments and returned change go after their sale, and stay as long as it does.
  sale_payments: all(BY_OTHERS, SENT, `NOT EXISTS (SELECT 1 FROM sales WHERE sales.id = sale_id)`),
  change_returns: all(
    BY_OTHERS,
    SENT,
    `NOT EXISTS (SELECT 1 FROM change_dues JOIN sales ON sales.id = change_dues.sale_id
       WHERE change_dues.id = change_due_id)`,
  ),
  quotes: all(BY_OTHERS, SENT, allSent('quotes', 'quote_items', 'quote_id')),
  quote_items: 'true',
  expenses: all(BY_OTHERS, SENT),
  financial_movements: all(BY_OTHERS, SENT),
  receipts: all(BY_OTHERS, SENT),
};

type Table = keyof typeof LEAVES;

/** A table to go through, and those whose rows leave in one transaction with the row they name. */
interface Scope {
  table: Table;
  with?: readonly (readonly [Table, column: string])[];
}

/** What goes for want of each right, in this order. */
const SCOPES = {
  CLIENTS_VOIR_TOUS: [
    {
      table: 'customers',
      with: [
        ['customer_notes', 'customer_id'],
        ['customer_debts', 'customer_id'],
        ['change_dues', 'customer_id'],
      ],
    },
    { table: 'customer_notes' },
    { table: 'customer_debts' },
    { table: 'economic_observations' },
    { table: 'change_dues' },
  ],
  TRANSACTIONS_VOIR_TOUTES: [
    {
      table: 'sales',
      with: [
        ['sale_items', 'sale_id'],
        ['sale_payments', 'sale_id'],
      ],
    },
    { table: 'quotes', with: [['quote_items', 'quote_id']] },
    { table: 'sale_payments' },
    { table: 'change_returns' },
    { table: 'expenses' },
    { table: 'financial_movements' },
    { table: 'receipts' },
  ],
} satisfies Record<string, readonly Scope[]>;

type Right = keyof typeof SCOPES;

/** The rights for want of which the user doesn't see what others recorded. */
export const missingRights = ({ isOwner, permissions }: EffectivePermissions): Right[] =>
  isOwner ? [] : (Object.keys(SCOPES) as Right[]).filter((right) => !permissions.includes(right));

const ROWS_PER_STEP = 50;

/**
 * Removes from the phone what other people recorded and the user may not see, and returns whether there was any. Nothing
 * that the server does not have yet leaves; a later purge takes it once it has been sent.
 */
export async function purgeOutOfScopeLocalData(
  businessId: string,
  userId: string,
  granted: EffectivePermissions,
  check: () => Promise<void> = async () => {},
): Promise<boolean> {
  const scopes = missingRights(granted).flatMap((right): Scope[] => SCOPES[right]);
  if (scopes.length === 0) return false;
  let hasRemoved = false;
  const noteRemoved = () => {
    hasRemoved = true;
  };
  await inShortTurns(purgeSteps(businessId, userId, scopes, noteRemoved), check);
  return hasRemoved;
}

function* purgeSteps(
  businessId: string,
  userId: string,
  scopes: Scope[],
  noteRemoved: () => void,
): Generator<Step> {
  for (const scope of scopes) {
    let reached: number | null = 0;
    while (reached !== null) {
      const after: number = reached;
      yield async (tx) => {
        const rows = await findLeaving(tx, scope.table, businessId, userId, after);
        reached = rows.at(-1)?.place ?? null;
        if (rows.length === 0) return;
        await keepHighestCounters(tx, businessId);
        await remove(tx, scope, userId, JSON.stringify(rows.map((row) => row.id)));
        noteRemoved();
      };
    }
  }
}

const findLeaving = (tx: Tx, table: Table, businessId: string, userId: string, after: number) =>
  tx.all<{ place: number; id: string }>(
    `WITH me (id) AS (SELECT ?)
     SELECT rowid AS place, id FROM ${table}
     WHERE business_id = ? AND rowid > ? AND ${LEAVES[table]} ORDER BY rowid LIMIT ${ROWS_PER_STEP}`,
    [userId, businessId, after],
  );

async function remove(tx: Tx, scope: Scope, userId: string, ids: string): Promise<void> {
  await tx.run(`DELETE FROM ${scope.table} WHERE id IN (SELECT value FROM json_each(?))`, [ids]);
  for (const [table, column] of scope.with ?? []) {
    await tx.run(
      `WITH me (id) AS (SELECT ?)
       DELETE FROM ${table} WHERE ${column} IN (SELECT value FROM json_each(?)) AND ${LEAVES[table]}`,
      [userId, ids],
    );
  }
}
