import type { checkBusinessAvailability } from '@/api/conversations';
import { dayKey } from '@/services/dates';

/** "07:00" to "21:00", every half hour. */
const SLOTS = Array.from({ length: 29 }, (_, index) => clock(7 * 60 + 30 * index));

function clock(minutes: number): string {
  return [Math.floor(minutes / 60), minutes % 60].map((part) => String(part).padStart(2, '0')).join(':');
}

const minutesOf = (time: string): number => {
  const [hours, minutes] = time.split(':').map(Number) as [number, number];
  return hours * 60 + minutes;
};

type Availability = NonNullable<Awaited<ReturnType<typeof checkBusinessAvailability>>['data']>;

/** A service may begin just when something else ends. */
export function isTaken(slot: string, duration: number, availability: Availability): boolean {
  const start = minutesOf(slot);
  return [...availability.blockedRanges, ...(availability.occupiedRanges ?? [])].some(
    (range) => start < minutesOf(range.end) && minutesOf(range.start) < start + duration,
  );
}

/** Said in words only: the request then names no hour. */
export const NOW = 'MAINTENANT';

/** The times that can still be asked for: `NOW` only today. */
export const timesOf = (day: Date | null): string[] => [
  ...(!day || dayKey(day) === dayKey(Date.now()) ? [NOW] : []),
  ...SLOTS.filter((slot) => !day || !isPast(day, slot)),
];

/** Whether an appointment can't be kept any more; one without an hour lasts the whole day. */
export function isPast(day: Date, slot: string | null, now = new Date()): boolean {
  const moment = new Date(day);
  moment.setMinutes(slot ? minutesOf(slot) : 24 * 60);
  return moment <= now;
}
