import { parseJson } from '@/api/replies';
import type { BusinessRow } from '@/db/rows';

// What a business's four columns of opening hours hold, and how any mixture of them is read. `weekly_hours` is the
// whole truth; the three older columns are kept filled for those who still read them.

export const WEEK_DAY_CODES = ['MON', 'TUE', 'WED', 'THU', 'FRI', 'SAT', 'SUN'] as const;
export type WeekDayCode = (typeof WEEK_DAY_CODES)[number];

export interface WeeklyHoursDay {
  open: boolean;
  /** "08:00" */
  start: string;
  end: string;
}

export type Week = Record<WeekDayCode, WeeklyHoursDay>;

export interface ResolvedDay {
  code: WeekDayCode;
  open: boolean;
  start: string | null;
  end: string | null;
}

/** `SINGLE`: one range, no days known. `DAYS_ONLY`: open days, no times. */
export type HoursMode = 'PER_DAY' | 'SINGLE' | 'DAYS_ONLY' | 'NONE';

export interface ResolvedWeeklyHours {
  mode: HoursMode;
  /** None, or all seven in the order of the week. */
  days: ResolvedDay[];
  singleStart: string | null;
  singleEnd: string | null;
}

/** The columns as they are stored. */
export type HoursColumns = [
  weeklyHours: unknown,
  openingTime: unknown,
  closingTime: unknown,
  openDays: unknown,
];

export const hoursColumnsOf = (business: BusinessRow): HoursColumns => [
  business.weekly_hours,
  business.opening_time,
  business.closing_time,
  business.open_days,
];

const isEntryTime = (value: unknown): value is string =>
  typeof value === 'string' && /^([01]?\d|2[0-3]):[0-5]\d$/.test(value);

const present = (value: unknown): string | null =>
  typeof value === 'string' && value.trim() !== '' ? value : null;

export function resolveWeeklyHours(...columns: HoursColumns): ResolvedWeeklyHours {
  const [weeklyHours, openingTime, closingTime, openDays] = columns;
  const perDay = parseWeek(present(weeklyHours));
  if (perDay) {
    const days = WEEK_DAY_CODES.map((code): ResolvedDay => {
      const { open, start, end } = perDay[code] ?? {};
      if (open === true && isEntryTime(start) && isEntryTime(end)) return { code, open, start, end };
      return { code, open: false, start: null, end: null };
    });
    return { mode: 'PER_DAY', days, singleStart: null, singleEnd: null };
  }

  const start = present(openingTime);
  const end = present(closingTime);
  const listed = typeof openDays === 'string' ? openDays.split(',').filter(Boolean) : [];
  const range = start && end ? { start, end } : { start: null, end: null };
  const days =
    listed.length === 0
      ? []
      : WEEK_DAY_CODES.map((code): ResolvedDay => {
          const open = listed.includes(code);
          return { code, open, ...(open ? range : { start: null, end: null }) };
        });
  const known = range.start !== null;
  const mode = days.length > 0 ? (known ? 'PER_DAY' : 'DAYS_ONLY') : known ? 'SINGLE' : 'NONE';
  return { mode, days, singleStart: range.start, singleEnd: range.end };
}

function parseWeek(text: string | null): Partial<Record<string, Partial<Record<string, unknown>>>> | null {
  const week = parseJson(text ?? '');
  return typeof week === 'object' && !Array.isArray(week) ? week : null;
}

/** Whether there are times to show. */
export const hasCardHours = (...columns: HoursColumns): boolean =>
  ['PER_DAY', 'SINGLE'].includes(resolveWeeklyHours(...columns).mode);

/** Monday is 0. */
export const todayDayIndex = (date = new Date()): number => (date.getDay() + 6) % 7;

/** Minutes after midnight; a missing time counts as 0, and what is no time has none. */
export const minutesOf = (time: string | null): number => {
  const [hours = 0, minutes = 0] = (time ?? '0:0').split(':').map(Number);
  return hours * 60 + minutes;
};

/** Whether the business is open, and until when. */
export function findOpening(hours: ResolvedWeeklyHours, now = new Date()) {
  const day = hours.days[todayDayIndex(now)];
  const [start, end] =
    hours.mode === 'SINGLE'
      ? [hours.singleStart, hours.singleEnd]
      : day?.open
        ? [day.start, day.end]
        : [null, null];
  const minute = now.getHours() * 60 + now.getMinutes();
  return { isOpen: minutesOf(start) <= minute && minute < minutesOf(end), closesAt: end };
}

/** The week that the editor begins with: a closed day has the times that it gets when it is opened. */
export function seedEditorWeek(...columns: HoursColumns): Week {
  const { days } = resolveWeeklyHours(...columns);
  const start = present(columns[1]) ?? '08:00';
  const end = present(columns[2]) ?? '19:00';
  const entries = WEEK_DAY_CODES.map((code, index) => {
    const day = days[index];
    return [code, { open: day?.open ?? false, start: day?.start ?? start, end: day?.end ?? end }];
  });
  return Object.fromEntries(entries);
}

/** What a profile update writes for a week. */
export function hoursColumnsFromWeek(week: Week) {
  const open = WEEK_DAY_CODES.filter((code) => week[code].open);
  return {
    openingTime: open.map((code) => week[code].start).sort()[0] ?? null,
    closingTime:
      open
        .map((code) => week[code].end)
        .sort()
        .at(-1) ?? null,
    openDays: open.join(',') || null,
    weeklyHours: JSON.stringify(
      Object.fromEntries(
        WEEK_DAY_CODES.map((code) => {
          const { open: isOpen, start, end } = week[code];
          return [code, { open: isOpen, start, end }];
        }),
      ),
    ),
  };
}

const LAST_MINUTE = 23 * 60 + 59;
const FALLBACK = { start: 480, end: 1140 };

/** What the editor's slider shows for a day; an old text such as "8h00" shows the usual hours. */
export const sliderMinutes = (day: WeeklyHoursDay): { start: number; end: number } => ({
  start: isEntryTime(day.start.trim()) ? minutesOf(day.start.trim()) : FALLBACK.start,
  end: isEntryTime(day.end.trim()) ? minutesOf(day.end.trim()) : FALLBACK.end,
});

/** A time as it is stored: a day can't end later than 23:59. */
export function timeFromMinutes(minutes: number): string {
  const kept = Math.min(minutes, LAST_MINUTE);
  return [Math.floor(kept / 60), kept % 60].map((part) => String(part).padStart(2, '0')).join(':');
}

/** Open days with the times that their sliders show: a time that can't be read back would close the day. */
export function withShownTimes(week: Week): Week {
  const entries = WEEK_DAY_CODES.map((code) => {
    const day = week[code];
    if (!day.open) return [code, day];
    const { start, end } = sliderMinutes(day);
    return [code, { open: true, start: timeFromMinutes(start), end: timeFromMinutes(end) }];
  });
  return Object.fromEntries(entries);
}

/** "8h", "8h30" */
export const shortTime = (time: string | null): string =>
  (time ?? '').replace(/^0/, '').replace(':00', 'h').replace(':', 'h');
