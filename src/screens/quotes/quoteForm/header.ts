/*
 * Translates the header of a quote between the stored row, the text fields of the form and the
 * input of the quote service. Inputs need strings, so a stored null becomes an empty string on the
 * way in, and blank text becomes null again on the way out. An edit runs both sides through the
 * same translation before comparing them.
 */
import type { QuoteRow } from '@/db/rows';
import type { QuoteHeader } from '@/services/quotes/quotes';

/** What the form asks about a quote beside its lines. */
export interface HeaderFields {
  customerId: string | null;
  customerName: string;
  customerPhone: string;
  validUntil: string | null;
  comment: string;
  terms: string;
}

export const fieldsOf = (quote: QuoteRow): HeaderFields => ({
  customerId: quote.customer_id,
  customerName: quote.customer_name ?? '',
  customerPhone: quote.customer_phone ?? '',
  validUntil: quote.valid_until,
  comment: quote.comment ?? '',
  terms: quote.terms ?? '',
});

/**
 * Text is trimmed as well: ' Awa ' becomes 'Awa', and '  ' becomes null.
 */
const orNull = (text: string): string | null => text.trim() || null;

export const headerOf = (fields: HeaderFields): Required<QuoteHeader> => ({
  customerId: fields.customerId,
  customerName: orNull(fields.customerName),
  customerPhone: orNull(fields.customerPhone),
  validUntil: fields.validUntil,
  comment: orNull(fields.comment),
  terms: orNull(fields.terms),
});

/** What was changed since the form was opened: another phone may have changed the rest. A customer is one thing. */
export function changedHeader(opened: QuoteRow, fields: HeaderFields): QuoteHeader {
  // The stored row takes the same way as the fields, so a null shown as '' or stray spaces around
  // a text are no change.
  const before = headerOf(fieldsOf(opened));
  const after = headerOf(fields);
  const { customerId, customerName, customerPhone, ...others } = after;
  const customer = { customerId, customerName, customerPhone };
  const isChanged = (name: string): boolean =>
    before[name as keyof QuoteHeader] !== after[name as keyof QuoteHeader];
  // One changed customer field sends all three, so id, name and number can't come from different
  // customers. An unchanged field has no key at all, which differs from null: that one empties it.
  return {
    ...(Object.keys(customer).some(isChanged) ? customer : {}),
    ...Object.fromEntries(Object.entries(others).filter(([name]) => isChanged(name))),
  };
}
