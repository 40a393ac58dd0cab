/*
 * Compares the two states in an audit entry and gives one row of texts for each visible field that
 * differs.
 */
import type { EntityAuditEntry } from '@/services/accounts/auditLog';

export interface FieldChange {
  label: string;
  before: string;
  after: string;
}

const HIDDEN_FIELDS = [
  'id',
  'created_at',
  'updated_at',
  'business_id',
  'user_id',
  'created_by_user_id',
  'expense_status',
  'article_status',
  'customer_status',
  'quote_status',
  'sale_status',
  'debt_status',
  'change_due_status',
];

/**
 * `==` catches undefined as well as null; 0, false and an empty text are shown as they are.
 */
export const formatHistoryValue = (value: unknown): string => (value == null ? '(vide)' : String(value));

/** What one audit entry changed, in words for the user. */
export function computeChanges(
  entry: Pick<EntityAuditEntry, 'previous_data' | 'new_data'>,
  fieldLabels: Record<string, string> = {},
  technicalFields: readonly string[] = [],
): FieldChange[] {
  const { previous_data: before, new_data: after } = entry;
  // With one side missing there is nothing to compare.
  if (!before || !after) return [];
  // Rows follow the key order of the new data; a field found only in the old data gives none.
  return Object.keys(after)
    .filter((field) => !HIDDEN_FIELDS.includes(field) && !technicalFields.includes(field))
    .filter((field) => (before[field] ?? null) !== (after[field] ?? null))
    .map((field) => ({
      label: fieldLabels[field] ?? field,
      before: formatHistoryValue(before[field]),
      after: formatHistoryValue(after[field]),
    }));
}
