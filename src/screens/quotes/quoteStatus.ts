/** What the two states of a quote are called. */
export const QUOTE_STATUS = {
  OPEN: { text: 'quotes.statusOpen', tone: 'grey' },
  LOCKED: { text: 'quotes.statusLocked', tone: 'green' },
} as const;
