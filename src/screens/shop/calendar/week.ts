import { dayKey } from '@/services/dates';

// Weeks move by date: not every day has 24 hours.

export const midnightOf = (date: Date): Date => new Date(date.getFullYear(), date.getMonth(), date.getDate());

export const addDays = (date: Date, days: number): Date =>
  new Date(date.getFullYear(), date.getMonth(), date.getDate() + days);

/** The Monday of a date's week. */
export const startOfWeek = (date: Date): Date => addDays(date, -((date.getDay() + 6) % 7));

export const weekFrom = (monday: Date): Date[] => Array.from({ length: 7 }, (_, day) => addDays(monday, day));

/** The months ("2026-03") in which the dates lie, each once. */
export const monthsOf = (dates: readonly Date[]): string[] => [
  ...new Set(dates.map((date) => dayKey(date).slice(0, 7))),
];
