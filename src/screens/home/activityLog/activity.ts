/*
 * Turns audit log entries into worded rows for the activity log, then sorts, groups, labels and
 * sums those rows. `buildRow` asks `describe` for wording by entity type, falls back on
 * `buildPhrase` for a missing sentence, and lets the watched actions override the look. The
 * helpers further down take finished rows and go back to `row.entry` for ids, dates and raw data.
 * The order of the rows matters to some of them: `byDay` joins only neighbours, and `peopleOf`
 * keeps the order it is given.
 */
import { isTextKey, type Translate } from '@/i18n/translate';
import type { AuditLogEntry } from '@/services/accounts/auditLog';
import { dayKey, formatDateLong, formatTime } from '@/services/dates';
import type { Money } from './useMoney';

export type ActivityIcon =
  'cart' | 'tag' | 'coin' | 'up' | 'alert' | 'user' | 'shop' | 'doc' | 'stock' | 'warn';
export type ActivityTone = 'green' | 'orange' | 'blue' | 'red' | 'amber';

/** One entry of the log, worded. */
export interface ActivityRow {
  entry: AuditLogEntry;
  /**
   * The name on the entry, or the word for "someone" when it has none.
   */
  actor: string;
  /** What follows the actor in the sentence, with the space between them. */
  rest: string;
  /**
   * The whole sentence, actor included, when the description gives no title.
   */
  title: string;
  d: ActivityIcon;
  tone: ActivityTone;
  /** Whether the owner should look at it. */
  watch: boolean;
  sub?: string;
  amount?: { text: string; tone: 'green' | 'red' | 'amber' };
  /**
   * Set together with `after` or not at all, see `beforeAndAfter`.
   */
  before?: string;
  after?: string;
}

export interface Reader {
  t: Translate;
  /** Who reads the log. */
  userId: string;
  /**
   * Names by article id; an article without one here is still worded, as "an article".
   */
  articleNames: ReadonlyMap<string, string>;
  money: Money;
}

/**
 * Columns come as unknown values, so each one is checked for its type before it is worded or
 * counted.
 */
type Data = Record<string, unknown>;

const DAY_MS = 86_400_000;
/**
 * Bounds both the query in `readLog` and the test in `isStillWatched`, so a change here moves the
 * two together.
 */
export const WATCHED_FOR_MS = 7 * DAY_MS;

/**
 * `buildRow` matches these on the action alone, whatever the entity. They also open
 * `WATCHED_KINDS`, so an action added here is both marked and asked for.
 */
const WATCHED_ACTIONS = [
  'ROLE_CHANGE',
  'PERMISSION_CHANGE',
  'ACCOUNT_SUSPEND',
  'ACCOUNT_RESTORE',
  'DEVICE_REVOKE',
];

/** The kinds of entries of which `buildRow` has some watched. */
export const WATCHED_KINDS = [
  ...WATCHED_ACTIONS,
  'SALE CANCEL',
  'EXPENSE CREATE',
  'EXPENSE UPDATE',
  'ARTICLE UPDATE',
  'STOCK_MOVEMENT CREATE',
];

/** The kinds that `figuresOf` counts. */
export const COUNTED_KINDS = ['SALE CREATE', 'SALE CANCEL', 'EXPENSE CREATE', 'EXPENSE UPDATE'];

/**
 * The first string wins, even an empty one; numbers and null are passed over. With the values 5
 * and 'Riz' the result is 'Riz'.
 */
const textOr = (fallback: string, ...values: unknown[]): string =>
  values.find((value): value is string => typeof value === 'string') ?? fallback;

/**
 * A numeric string such as '5000' does not pass, so an amount stored as text is left out rather
 * than converted.
 */
const isNumber = (value: unknown): value is number => typeof value === 'number';

/**
 * Zero still gives an amount; only a value that is not a number gives none.
 */
const amountOf = (value: unknown, tone: 'green' | 'red' | 'amber', { money }: Reader) =>
  isNumber(value) ? { text: money.alone(value), tone } : undefined;

/** The value that tells which sale, article or customer it was. */
function buildDetail({ entity_type: type, new_data: data }: AuditLogEntry, money: Money): string {
  // The space and brackets belong to the value: 'Riz' becomes ' (Riz)', and a missing name leaves
  // no empty brackets behind.
  const named = (value: unknown) => (typeof value === 'string' ? ` (${value})` : '');
  const worth = (value: unknown) => (isNumber(value) ? ` (${money.inSentence(value)})` : '');
  switch (type) {
    case 'SALE':
      return named(data?.sale_number);
    case 'EXPENSE':
      return worth(data?.amount);
    case 'ARTICLE':
      return named(data?.name);
    case 'CUSTOMER':
      return named(data?.full_name);
    case 'QUOTE':
      return named(data?.quote_number);
    case 'CUSTOMER_DEBT':
      return worth(data?.remaining_amount);
    default:
      return '';
  }
}

/** The end of the sentence for any entry; the usual ones are worded better by `buildRow`. */
export function buildPhrase(entry: AuditLogEntry, { t, money }: Reader): string {
  const { entity_type: type, action_type: action } = entry;
  // `describeReturn` gives no `rest`, so the sentence for returned change comes from here.
  if (type === 'CHANGE_DUE' && action === 'UPDATE') return ` ${t('activityLog.changeDueGiven')}`;
  // An action with a text of its own is a full sentence end, so neither entity nor detail is added
  // to it.
  const alone = `activityLog.soloAction.${action}`;
  if (isTextKey(alone)) return ` ${t(alone)}`;
  // A name without a text takes the default of its family, so an action or entity that is new to
  // the translations still reads as a sentence.
  const word = (family: 'action' | 'entity', name: string) => {
    const key = `activityLog.${family}.${name}`;
    return t(isTextKey(key) ? key : `activityLog.${family}.default`);
  };
  return ` ${word('action', action)} ${word('entity', type)}${buildDetail(entry, money)}`;
}

/**
 * Everything is optional: what is left out takes the defaults of `buildRow`. The entry and actor
 * are excluded because spreading them would overwrite the real ones.
 */
type Description = Partial<Omit<ActivityRow, 'entry' | 'actor'>>;

/**
 * The order of the spreads decides: defaults, then what `describe` found, then the watched
 * actions, which win over both. A CUSTOMER entry with ACCOUNT_SUSPEND is first 'user' and blue,
 * and ends as 'warn', amber and watched.
 */
export function buildRow(entry: AuditLogEntry, reader: Reader): ActivityRow {
  const { t } = reader;
  const actor = entry.actor_name ?? t('activityLog.someone');
  // `rest` is taken out of the spread, which would otherwise replace the version with its leading
  // space.
  const { rest, ...described } = describe(entry, reader);
  const row = {
    entry,
    actor,
    rest: rest ? ` ${rest}` : buildPhrase(entry, reader),
    d: 'alert' as const,
    tone: 'blue' as const,
    watch: false,
    ...described,
    ...(WATCHED_ACTIONS.includes(entry.action_type) && {
      d: 'warn' as const,
      tone: 'amber' as const,
      watch: true,
    }),
  };
  // An empty actor name gets past `??` above; without the trim such a title would begin with a
  // space.
  return { ...row, title: row.title ?? `${actor}${row.rest}`.trim() };
}

/**
 * An empty description is a valid answer: the row then gets the general sentence and the blue
 * alert look. Entries whose wording depends on `new_data` end there when it is null.
 */
function describe(entry: AuditLogEntry, reader: Reader): Description {
  const { action_type: action, new_data: data } = entry;
  switch (entry.entity_type) {
    case 'SALE':
      return data ? describeSale(action, data, entry.previous_data, reader) : {};
    case 'EXPENSE':
      return data ? describeExpense(entry, data, reader) : {};
    case 'ARTICLE':
      return data ? describeArticle(action, data, entry.previous_data, reader) : {};
    case 'CHANGE_DUE':
      return action === 'UPDATE' ? describeReturn(entry, reader) : {};
    case 'STOCK_MOVEMENT':
      // Called even without data, since `describeStock` has a general wording for that.
      return describeStock(data, reader);
    case 'BUSINESS':
      return action === 'UPDATE' && data && entry.previous_data
        ? { rest: businessChange(data, entry.previous_data, reader.t), d: 'shop', tone: 'blue' }
        : {};
    case 'CUSTOMER':
      // Customers, quotes and debts get only a look here; their sentence comes from `buildPhrase`,
      // with the name, number or amount in brackets.
      return { d: 'user', tone: 'blue' };
    case 'QUOTE':
      return { d: 'doc', tone: 'amber' };
    case 'CUSTOMER_DEBT':
      return { d: 'alert', tone: 'red' };
    default:
      return {};
  }
}

function describeSale(action: string, sale: Data, before: Data | null, reader: Reader): Description {
  const { t } = reader;
  const number = textOr('', sale.sale_number);
  if (action === 'CREATE') {
    return {
      rest: t('activityLog.v2.saleCreate', { number }),
      title: t('activityLog.v2.saleCreateTitle'),
      d: 'cart',
      tone: 'green',
      amount: amountOf(sale.total_amount, 'green', reader),
    };
  }
  if (action !== 'CANCEL') return {};
  // The note about a payment rests on the sale as it was before. With no previous data
  // `Number(undefined)` is NaN, which is not above 0, so the note is left out.
  return {
    rest: t('activityLog.v2.saleCancel', { number }),
    title: t('activityLog.v2.saleCancelTitle'),
    d: 'cart',
    tone: 'red',
    watch: true,
    sub: Number(before?.paid_amount) > 0 ? t('activityLog.v2.afterPayment') : undefined,
    amount: amountOf(sale.total_amount, 'red', reader),
  };
}

function describeExpense(
  { action_type: action, user_id, previous_data: before }: AuditLogEntry,
  expense: Data,
  reader: Reader,
): Description {
  const { t, userId } = reader;
  // Up to two parts, the description and the missing receipt. Empty ones are filtered out before
  // joining, so no separator stands alone, and with both empty `sub` is undefined.
  const sub = [
    textOr('', expense.description),
    expense.receipt_reference ? '' : t('activityLog.v2.noReceipt'),
  ];
  const common = {
    d: 'up',
    tone: 'red',
    sub: sub.filter(Boolean).join(' · ') || undefined,
    amount: amountOf(expense.amount, 'red', reader),
  } as const;
  // A new expense is watched only when someone other than the reader entered it, so the same entry
  // can differ between two readers. An update is watched whoever made it.
  if (action === 'CREATE') {
    return {
      ...common,
      rest: t('activityLog.v2.expenseCreate'),
      title: t('activityLog.v2.expenseCreateTitle'),
      watch: user_id !== userId,
    };
  }
  if (action !== 'UPDATE') return {};
  // The old and new amounts are added only if they differ; spreading undefined adds nothing.
  return {
    ...common,
    rest: t('activityLog.v2.expenseUpdate'),
    title: t('activityLog.v2.expenseUpdateTitle'),
    watch: true,
    ...beforeAndAfter(before?.amount, expense.amount, reader),
  };
}

/**
 * Undefined means "no change that can be shown", also when either side is not a number.
 * `describeArticle` relies on that to tell a price change from another update.
 */
const beforeAndAfter = (before: unknown, after: unknown, { money }: Reader) =>
  isNumber(before) && isNumber(after) && before !== after
    ? { before: money.alone(before), after: money.alone(after) }
    : undefined;

function describeArticle(action: string, article: Data, before: Data | null, reader: Reader): Description {
  const { t } = reader;
  // An update whose new data holds no name takes the one from before.
  const name = textOr('', article.name, before?.name);
  if (action === 'CREATE')
    return { rest: t('activityLog.v2.articleCreate', { name }), d: 'tag', tone: 'orange' };
  if (action !== 'UPDATE' || !before) return {};
  const watched = { d: 'tag', tone: 'amber', watch: true } as const;
  // Tested before the prices: an update that does both is told as the acknowledgement, without the
  // old and new price. Only the step from unacknowledged to acknowledged counts.
  if (article.price_loss_acknowledged && !before.price_loss_acknowledged) {
    return {
      ...watched,
      rest: t('activityLog.v2.lossAck', { name }),
      title: t('activityLog.v2.lossAckTitle'),
    };
  }
  const prices = beforeAndAfter(before.selling_price, article.selling_price, reader);
  // Any other update of an article is plain news and is not watched.
  if (!prices) return { rest: t('activityLog.v2.articleUpdate', { name }), d: 'tag', tone: 'orange' };
  return {
    ...watched,
    ...prices,
    rest: t('activityLog.v2.priceChange', { name }),
    title: t('activityLog.v2.priceChangeTitle'),
    sub: `${prices.before} → ${prices.after}`,
  };
}

function describeReturn(
  { new_data: now, previous_data: before }: AuditLogEntry,
  reader: Reader,
): Description {
  // What was handed back is the fall in what is still due: from 1500 to 500 gives 1000. If the sum
  // rose, stayed the same or is unknown, no amount is shown.
  const [owed, left] = [before?.remaining_due, now?.remaining_due];
  const returned = isNumber(owed) && isNumber(left) ? owed - left : 0;
  return {
    title: reader.t('activityLog.v2.changeGivenTitle'),
    d: 'coin',
    tone: 'amber',
    amount: returned > 0 ? amountOf(returned, 'amber', reader) : undefined,
  };
}

function describeStock(movement: Data | null, { t, articleNames }: Reader): Description {
  // `readLog` passes an empty map when the names can't be read, so a missing name must not stop
  // the wording.
  const name = articleNames.get(textOr('', movement?.article_id)) ?? t('activityLog.v2.anArticle');
  const delta = movement?.delta;
  // The delta is a quantity, so it does not go through `money`. A delta of -3 shows as −3 in red
  // and is watched; 4 shows as +4 in green and is not.
  if (movement?.movement_type === 'CORRECTION' && isNumber(delta)) {
    return {
      rest: t('activityLog.v2.stockCorrection', { name }),
      title: t('activityLog.v2.stockCorrectionTitle'),
      d: 'stock',
      tone: 'amber',
      watch: delta < 0,
      amount: { text: delta > 0 ? `+${delta}` : `−${Math.abs(delta)}`, tone: delta < 0 ? 'red' : 'green' },
    };
  }
  // A correction without a numeric delta also ends up here, worded as an ordinary movement.
  const isRestock = movement?.movement_type === 'RESTOCK';
  return {
    rest: t(isRestock ? 'activityLog.v2.restock' : 'activityLog.v2.stockMove', { name }),
    d: 'stock',
    tone: 'orange',
  };
}

function businessChange(now: Data, before: Data, t: Translate): string {
  // A column absent from the new data counts as unchanged. Comparing the JSON lets objects and
  // arrays match by content rather than by reference.
  const changed = (column: string) =>
    column in now && JSON.stringify(now[column]) !== JSON.stringify(before[column]);
  // The first match wins, so an entry that changes several things is told by one of them: the
  // boutique, then the name, then the logo.
  if (changed('boutique_active')) {
    return t(now.boutique_active ? 'activityLog.v2.boutiqueOn' : 'activityLog.v2.boutiqueOff');
  }
  if (changed('business_name')) return t('activityLog.v2.businessRenamed');
  if (changed('logo_uri')) return t('activityLog.v2.logoChanged');
  return t('activityLog.v2.businessUpdated');
}

/**
 * Dates are compared as text, which follows time only while all are written in one format, such as
 * ISO in UTC. Equal dates give zero, so a stable sort keeps their order.
 */
export const newestFirst = ({ entry: a }: ActivityRow, { entry: b }: ActivityRow): number =>
  a.action_date < b.action_date ? 1 : -Number(a.action_date > b.action_date);

export const isToday = ({ entry }: ActivityRow): boolean => dayKey(entry.action_date) === dayKey(Date.now());

/**
 * `watch` itself has no age; this adds it. Exactly seven days still counts, and a date that can't
 * be parsed gives NaN, which fails the comparison.
 */
export const isStillWatched = ({ entry, watch }: ActivityRow): boolean =>
  watch && Date.now() - Date.parse(entry.action_date) <= WATCHED_FOR_MS;

export function dayLabel(date: string, t: Translate, language: string): string {
  const yesterday = new Date();
  // Steps back a calendar day, not 24 hours, so a change of clocks can't skip one. On the 1st this
  // sets day 0, which is the last day of the month before.
  yesterday.setDate(yesterday.getDate() - 1);
  const day = dayKey(date);
  if (day === dayKey(Date.now())) return t('activityLog.today');
  return day === dayKey(yesterday) ? t('activityLog.yesterday') : formatDateLong(date, language);
}

export function whenLabel(date: string, t: Translate, language: string): string {
  const time = formatTime(date, language);
  return dayKey(date) === dayKey(Date.now()) ? time : `${dayLabel(date, t, language)} ${time}`;
}

/** The rows of each day, in their order. */
export function byDay(rows: ActivityRow[]): { day: string; rows: ActivityRow[] }[] {
  const days: { day: string; rows: ActivityRow[] }[] = [];
  for (const row of rows) {
    const day = dayKey(row.entry.action_date);
    // Only the last group is looked at, so the rows must already be sorted by date. A day that
    // turns up again further down would get a second group.
    if (days.at(-1)?.day === day) days.at(-1)!.rows.push(row);
    else days.push({ day, rows: [row] });
  }
  return days;
}

const ofKind = (rows: ActivityRow[], entityType: string, action: string) =>
  rows.filter(({ entry }) => entry.entity_type === entityType && entry.action_type === action);

/** Two phones that see the same payment both note its expense: each record counts once. */
function sumOf(rows: ActivityRow[], column: string): number {
  // Keyed by record, so the last row in the list decides: two rows of 5000 for one record count
  // 5000, for two records 10,000.
  const values = new Map(rows.map(({ entry }) => [entry.entity_id, entry.new_data?.[column]]));
  return [...values.values()].filter(isNumber).reduce((sum, value) => sum + value, 0);
}

/**
 * As their newest entries of the day tell them: part of a deposit may have come back. Not what was taken back whole, such
 * as the first part of a purchase, once all of it is paid and stands there as a whole.
 */
function asTheyStand(expenses: ActivityRow[], ofDay: ActivityRow[]): ActivityRow[] {
  // `ofKind` returns a new array, so sorting in place leaves `ofDay` untouched. Newest first is
  // what makes `find` below stop at the latest amount.
  const changes = ofKind(ofDay, 'EXPENSE', 'UPDATE').sort(newestFirst);
  const changesOf = ({ entry }: ActivityRow) =>
    changes.filter((change) => change.entry.entity_id === entry.entity_id);
  // One cancelled update drops the expense; with no updates `every` is true and it stays. The
  // newest update with a numeric amount then stands in for the created row: entered at 10,000 and
  // changed to 7000, it counts 7000.
  return expenses
    .filter((expense) =>
      changesOf(expense).every(({ entry }) => entry.new_data?.expense_status !== 'CANCELLED'),
    )
    .map((expense) => changesOf(expense).find(({ entry }) => isNumber(entry.new_data?.amount)) ?? expense);
}

/** What today's rows add up to. Others may have changed since what one person has noted: `ofDay` are the rows of all. */
export const figuresOf = (rows: ActivityRow[], ofDay = rows) => ({
  sales: sumOf(ofKind(rows, 'SALE', 'CREATE'), 'total_amount'),
  expenses: sumOf(asTheyStand(ofKind(rows, 'EXPENSE', 'CREATE'), ofDay), 'amount'),
  cancellations: ofKind(rows, 'SALE', 'CANCEL').length,
});

/** Who appears in the log, the latest first. */
export function peopleOf(rows: ActivityRow[]): { userId: string; name: string }[] {
  // A Map keeps the order of insertion, so the people come latest first only if the rows do. Each
  // is listed once, under the name on their first row.
  const names = new Map<string, string>();
  for (const { entry, actor } of rows) if (!names.has(entry.user_id)) names.set(entry.user_id, actor);
  return [...names].map(([userId, name]) => ({ userId, name }));
}
