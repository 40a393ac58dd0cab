/*
 * Turns a journal entry into the texts and tokens of one line. `describe` sends sales, programme
 * commissions and reservations to functions of their own, which list step by step how the amount
 * came about; the other kinds are looked up in a table, with a neutral fallback. The credited
 * amount is taken from the entry and not recomputed, so the rows explain it but don't determine
 * it. Nothing here has state: the result depends on the entry and the translator passed in.
 */
import type { BalanceJournalEntry } from '@/api/wallet';
import type { TextKey } from '@/i18n/texts';
import type { Translate } from '@/i18n/translate';
import { formatDateShort, formatTime } from '@/services/dates';
import { roundToCents } from '@/services/sales/saleMoney';

// What each entry of a balance's journal says. Figures and dates are written the French way in both languages.

type DetailKind = 'neg' | 'total' | undefined;

/**
 * Texts are ready to show; `amountKind`, `icon` and the `kind` fields are tokens for which the
 * component picks colours.
 */
export interface JournalRow {
  title: string;
  /** Under it: whom it concerns, and when. */
  sub: string;
  /** Without the currency. */
  amount: string;
  /**
   * Independent of `icon`: a pending payout is `out` here but has the `pending` icon.
   */
  amountKind: 'pos' | 'out' | 'zero';
  icon: 'in' | 'out' | 'pending' | 'failed' | 'zero';
  pill?: { text: string; kind: 'ok' | 'neutral' | 'fail' };
  /** How the amount was reached. */
  rows: { label: string; value: string; kind?: DetailKind }[];
  /**
   * Undefined when there is none, never '': the component takes any other value as something to
   * unfold.
   */
  note?: string;
}

/**
 * Two decimals in every case, so the rows of a reckoning line up: 300 gives "300,00".
 */
const exact = new Intl.NumberFormat('fr-FR', { minimumFractionDigits: 2, maximumFractionDigits: 2 });
/**
 * Decimals only where needed, for the amount in the line and for hours: 12.5 gives "12,5", 500
 * gives "500".
 */
const short = new Intl.NumberFormat('fr-FR', { maximumFractionDigits: 2 });
const figure = (amount: number): string => exact.format(amount);
const shortFigure = (amount: number): string => short.format(amount);
/**
 * Adds the sign itself, so it expects a positive amount: 20 gives "−20,00".
 */
const minus = (amount: number): string => `−${figure(amount)}`;

/**
 * Takes a percentage, not a fraction, and keeps at most two decimals: 33.333… becomes 33.33, then
 * "33,33"; 60 stays "60".
 */
const percent = (value: number): string => String(Math.round(value * 100) / 100).replace('.', ',');

/** "5 janv" */
const dayOnly = (at: string): string => formatDateShort(at, 'fr').replace('.', '');
/** "5 janv, 14:03" */
const dateTime = (at: string): string => [dayOnly(at), formatTime(at, 'fr')].filter(Boolean).join(', ');

/**
 * Without a subject the line is just the date, with no separator left over.
 */
const subjectLine = ({ subject, at }: BalanceJournalEntry): string =>
  [subject, dateTime(at)].filter(Boolean).join(' · ');

/**
 * What a kind without a reckoning needs to be described; texts are still keys here and get
 * translated in `describe`.
 */
type Look = Pick<JournalRow, 'amountKind' | 'icon'> & {
  /**
   * Empty where the amount is written without a direction, as for a payout that is pending or
   * failed.
   */
  sign: '+' | '−' | '';
  /**
   * A key is translated; `fixed` is shown as it stands, whatever the language.
   */
  title: TextKey | { fixed: string };
  /**
   * Puts the entry's subject in front of the date.
   */
  isAbout?: boolean;
  pill?: [text: TextKey, kind: 'ok' | 'neutral' | 'fail'];
  note?: TextKey;
};

/**
 * `as const` keeps the literal types, without which the spreads below wouldn't fit `Look`.
 */
const IN = { sign: '+', amountKind: 'pos', icon: 'in' } as const;

/** The kinds that need no reckoning. */
const PLAIN: Partial<Record<string, Look>> = {
  OPENING: { ...IN, title: 'businessBalance.journalOpening', note: 'businessBalance.journalNoteOpening' },
  WALLET_TRANSFER_IN: { ...IN, title: { fixed: 'Virement de mon porte-monnaie' } },
  CASHBACK_IN: { ...IN, title: { fixed: 'Cashback sur un achat' }, isAbout: true },
  PURCHASE_OUT: {
    sign: '−',
    amountKind: 'out',
    icon: 'out',
    isAbout: true,
    title: { fixed: 'Achat payé depuis le solde' },
  },
  CHANGE_PAID: {
    sign: '−',
    amountKind: 'out',
    icon: 'out',
    isAbout: true,
    title: 'businessBalance.journalChangePaid',
  },
  PAYOUT_REVERSAL_IN: { ...IN, title: { fixed: 'Retrait non abouti : montant rendu' } },
  REFUND_IN: { ...IN, title: 'businessBalance.journalRefundIn', isAbout: true },
  PAYOUT_PENDING: {
    sign: '',
    amountKind: 'out',
    icon: 'pending',
    title: 'businessBalance.journalPayoutPending',
    pill: ['businessBalance.journalPillPending', 'neutral'],
  },
  PAYOUT_FAILED: {
    sign: '',
    amountKind: 'out',
    icon: 'failed',
    title: 'businessBalance.journalPayoutFailed',
    pill: ['businessBalance.journalPillFailed', 'fail'],
    note: 'businessBalance.journalNoteFailed',
  },
  PAYOUT: {
    sign: '−',
    amountKind: 'out',
    icon: 'out',
    title: 'businessBalance.journalPayout',
    pill: ['businessBalance.journalPillDone', 'ok'],
  },
};

/**
 * For a kind the table doesn't have. No sign, since its direction isn't known: an amount of 5
 * reads "5".
 */
const OTHER: Look = {
  sign: '',
  amountKind: 'zero',
  icon: 'zero',
  title: 'businessBalance.journalOther',
};

export function describe(entry: BalanceJournalEntry, t: Translate): JournalRow {
  if (entry.kind === 'ONLINE_SALE') return describeSale(entry, t);
  if (entry.kind === 'PROGRAM_COMMISSION') return describeProgram(entry, t);
  if (entry.kind === 'RESERVATION') return describeReservation(entry, t);
  // What remains in `look` is `amountKind` and `icon`, which pass through unchanged.
  const { title, sign, isAbout, pill, note, ...look } = PLAIN[entry.kind] ?? OTHER;
  // A sign of '−' and 475 give "−475". `rows` is empty, so such a line unfolds only if it has a
  // note.
  return {
    ...look,
    title: typeof title === 'string' ? t(title) : title.fixed,
    sub: isAbout ? subjectLine(entry) : whenOf(entry, t),
    amount: sign + shortFigure(entry.amount),
    pill: pill && { text: t(pill[0]), kind: pill[1] },
    rows: [],
    note: note && t(note),
  };
}

/**
 * The date of the entry, except for a payout that failed more than once and whose first attempt is
 * known: then the count and both days, as in "3 tentatives · du 2 janv au 5 janv". A missing
 * `attempts` counts as 1.
 */
function whenOf({ kind, at, attempts = 1, firstAt }: BalanceJournalEntry, t: Translate): string {
  if (kind !== 'PAYOUT_FAILED' || attempts <= 1 || !firstAt) return dateTime(at);
  const days = { from: dayOnly(firstAt), to: dayOnly(at) };
  return t('businessBalance.journalFailedSubMany', { count: attempts, ...days });
}

/**
 * Closes each reckoning.
 */
const credited = ({ amount }: BalanceJournalEntry, t: Translate) => ({
  label: t('businessBalance.journalDetailCredited'),
  value: figure(amount),
  kind: 'total' as const,
});

/** What was taken off; nothing when it is 0. */
const deducted = (label: string, amount = 0): JournalRow['rows'] =>
  amount > 0 ? [{ label, value: minus(amount), kind: 'neg' }] : [];

/**
 * For a sale of 1000 with a commission of 50 the rows read 1 000,00, −50,00 and 950,00. If `gross`
 * is missing its row is left out, while the deductions and the credited amount remain.
 */
function describeSale(entry: BalanceJournalEntry, t: Translate): JournalRow {
  const { gross, fromReservation } = entry;
  return {
    title: t(fromReservation ? 'businessBalance.journalSaleReservation' : 'businessBalance.journalSale'),
    sub: subjectLine(entry),
    amount: `+${shortFigure(entry.amount)}`,
    amountKind: 'pos',
    icon: 'in',
    rows: [
      ...(gross == null ? [] : [{ label: t('businessBalance.journalDetailSale'), value: figure(gross) }]),
      ...deducted(t('businessBalance.journalDetailCommission'), entry.sorimoCommission),
      ...deducted(t('businessBalance.journalDetailProgram'), entry.programCommission),
      credited(entry, t),
    ],
  };
}

/**
 * Goes from the sale to the whole commission, then takes off the sponsor's share. The first two
 * rows appear only if the entry has their figures.
 */
function describeProgram(entry: BalanceJournalEntry, t: Translate): JournalRow {
  const { saleAmount, sellerName: seller, commissionTotal, programName: program } = entry;
  const rows: JournalRow['rows'] = [];
  if (saleAmount != null) {
    const label = seller
      ? t('businessBalance.journalProgramSale', { seller })
      : t('businessBalance.journalDetailSale');
    rows.push({ label, value: figure(saleAmount) });
  }
  if (commissionTotal != null) {
    // Already a percentage, unlike `sorimoRate` on a reservation, which is a fraction.
    const rate = percent(entry.ratePercent ?? 0);
    const label = t('businessBalance.journalProgramCommission', { rate });
    rows.push({ label, value: figure(commissionTotal) });
  }
  // The fallback of 0 shows only if a sponsor's share comes without its percentage; with no share
  // the row is dropped.
  const percentage = percent(entry.sponsorPercent ?? 0);
  return {
    title: t('businessBalance.journalProgramTitle'),
    sub: subjectLine(entry),
    amount: `+${shortFigure(entry.amount)}`,
    amountKind: 'pos',
    icon: 'in',
    rows: [
      ...rows,
      ...deducted(t('businessBalance.journalProgramSponsor', { percentage }), entry.sponsorShare),
      credited(entry, t),
    ],
    note: program && seller ? t('businessBalance.journalProgramNote', { program, seller }) : undefined,
  };
}

/**
 * `satisfies` checks that each value is a text key while keeping the exact names of the triggers.
 */
const TRIGGERS = {
  CLIENT_CANCEL: 'businessBalance.journalCancelClient',
  BUSINESS_CANCEL: 'businessBalance.journalCancelBusiness',
  FULL_PAYMENT: 'businessBalance.journalFullPayment',
  NO_SHOW: 'businessBalance.journalNoShow',
} as const satisfies Record<string, TextKey>;

/**
 * Follows a deposit from what was held to what was credited. With 10 000 held, 2000 refunded and
 * 5000 for the business, 3000 was spent; a commission of 250 then leaves 4750.
 */
function describeReservation(entry: BalanceJournalEntry, t: Translate): JournalRow {
  const { trigger, gross = 0, clientAmount = 0, businessGross = 0, amount } = entry;
  // Share of the deposit in percent; 0 for an empty deposit, which would otherwise divide by zero.
  const shareOf = (part: number): number => (gross > 0 ? (part / gross) * 100 : 0);
  const refunded = shareOf(clientAmount);
  // Gets the entry itself, not the defaults above: a part that is missing must not count as 0, or
  // the remainder would pass for money spent.
  const spent = spentOf(entry);
  // No business part isn't enough: with 6000 of 10 000 refunded and 4000 spent, the refund wasn't
  // whole. The trigger must also be a cancellation, by either side.
  const isFullRefund =
    businessGross === 0 && clientAmount > 0 && spent <= 0 && Boolean(trigger?.endsWith('_CANCEL'));
  // A missing or unknown trigger takes the no-show title, though not its note. The business's
  // percentage is what the other two leave, 100 − 20 − 30 = 50, and its row appears only when the
  // client got a part as well. An amount of 0 is written without a sign.
  return {
    title: t(TRIGGERS[trigger ?? 'NO_SHOW'] ?? TRIGGERS.NO_SHOW),
    sub: subjectLine(entry),
    amount: amount > 0 ? `+${shortFigure(amount)}` : '0',
    amountKind: amount > 0 ? 'pos' : 'zero',
    icon: amount > 0 ? 'in' : 'zero',
    pill: isFullRefund ? { text: t('businessBalance.journalPillFull'), kind: 'ok' } : undefined,
    rows: [
      { label: t('businessBalance.journalDetailDeposit'), value: figure(gross) },
      ...deducted(
        t('businessBalance.journalDetailRefunded', { percentage: percent(refunded) }),
        clientAmount,
      ),
      ...deducted(t('businessBalance.journalDetailSpent'), spent),
      ...(clientAmount > 0 && businessGross > 0
        ? [
            {
              label: t('businessBalance.journalDetailBusinessPart', {
                percentage: percent(100 - refunded - shareOf(spent)),
              }),
              value: figure(businessGross),
            },
          ]
        : []),
      ...commissionRows(entry, t),
      ...deducted(t('businessBalance.journalDetailProgram'), entry.programCommission),
      credited(entry, t),
    ],
    note: notesOf(entry, t) || undefined,
  };
}

/** What was bought out of the deposit before it was settled. A service that doesn't name both parts tells nothing of it. */
const spentOf = ({ gross, clientAmount, businessGross }: BalanceJournalEntry): number =>
  gross == null || clientAmount == null || businessGross == null
    ? 0
    : roundToCents(gross - clientAmount - businessGross);

/**
 * A commission is listed when there is one. When there is none, a row of 0,00 appears only if the
 * business had no part either.
 */
function commissionRows(entry: BalanceJournalEntry, t: Translate): JournalRow['rows'] {
  const { sorimoCommission = 0, sorimoRate, businessGross = 0 } = entry;
  const plain = t('businessBalance.journalDetailCommission');
  if (sorimoCommission > 0) {
    const base = figure(businessGross);
    // The rate is a fraction: 0.1 with a part of 200 is labelled "10 % de 200,00". Without a rate,
    // or with 0, the plain label is used.
    const label = sorimoRate
      ? t('businessBalance.journalDetailCommissionRate', { rate: percent(sorimoRate * 100), base })
      : plain;
    return deducted(label, sorimoCommission);
  }
  return businessGross === 0 ? [{ label: plain, value: figure(0) }] : [];
}

/**
 * Joins the note on the trigger and the one on the contract; '' if neither applies, which the
 * caller turns into undefined.
 */
function notesOf(entry: BalanceJournalEntry, t: Translate): string {
  const { trigger, hoursLeft, delayHours, contractAcceptedAt, refundPercentage } = entry;
  const notes: string[] = [];
  if (trigger === 'CLIENT_CANCEL' && hoursLeft != null && delayHours != null) {
    // The limit itself counts as in time: 24 hours left with a delay of 24 gives the "before"
    // text.
    const isInTime = hoursLeft >= delayHours;
    const hours = shortFigure(delayHours);
    notes.push(
      t(isInTime ? 'businessBalance.journalNoteBefore' : 'businessBalance.journalNoteAfter', { hours }),
    );
  }
  if (trigger === 'BUSINESS_CANCEL') notes.push(t('businessBalance.journalNoteBusinessCancel'));
  if (trigger === 'FULL_PAYMENT') notes.push(t('businessBalance.journalNoteFullPayment'));
  if (trigger === 'NO_SHOW') notes.push(t('businessBalance.journalNoteNoShow'));
  // Needs all three values. The percentage is tested against null, so a refund of 0 % is still
  // stated.
  if (contractAcceptedAt && refundPercentage != null && delayHours != null) {
    notes.push(
      t('businessBalance.journalNoteContract', {
        date: dateTime(contractAcceptedAt),
        percentage: shortFigure(refundPercentage),
        hours: shortFigure(delayHours),
      }),
    );
  }
  return notes.join(' ');
}
