/*
 * Keeps the state of the calendar: the chosen day, the week on show and the slots of the months
 * they touch. Slots come from the phone's records and from live replies of the service, and are
 * merged by id with the phone's copy going first. While the screen is in focus, a timer syncs and
 * reads both again. Adding and removing go through the local services and then reload the phone's
 * records.
 */
import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useEffectEvent, useState } from 'react';
import { getBusinessCalendarEventsLive } from '@/api/calendar';
import { useTranslation } from '@/i18n/I18nProvider';
import { useParams } from '@/navigation/useNavigation';
import { dayKey } from '@/services/dates';
import {
  addCalendarEvent,
  type CalendarEvent,
  getCalendarEventsForMonth,
  getRemovedCalendarEventIds,
  removeCalendarEvent,
} from '@/services/home/calendarEvents';
import { timeFromMinutes } from '@/services/profile/weeklyHours';
import { httpTransport } from '@/sync/httpTransport';
import { pullAnew } from '@/sync/pull';
import { runSyncCycle } from '@/sync/pushPass';
import { startPush } from '@/sync/startPush';
import { friendlyError } from '@/ui/friendlyError';
import { useRecords } from '@/ui/useRecords';
import { useReplies } from '@/ui/useReplies';
import { useReturnToApp } from '@/ui/useReturnToApp';
import { addDays, midnightOf, monthsOf, startOfWeek, weekFrom } from './week';

const REFRESH_MS = 18_000;

/** `wasToday`: when it was chosen. */
const today = () => ({ day: midnightOf(new Date()), wasToday: true });

export interface Slot {
  /**
   * Minutes since midnight, turned into clock times only when the slot is added.
   */
  startMinutes: number;
  endMinutes: number;
  title: string;
  isBlocking: boolean;
}

/**
 * One week at a time: the slots on this phone at once, and those that only the service knows when they come. A slot that
 * somebody `isTyping` keeps its day.
 */
export function useCalendar(isTyping: boolean) {
  const { businessId, userId } = useParams<'Calendar'>();
  const { t } = useTranslation();
  const [{ day, wasToday }, setDay] = useState(() => today());
  // Separate from the day, so that leafing through the weeks leaves the choice alone.
  const [monday, setMonday] = useState(() => startOfWeek(day));
  /** Removed here, while that is still being done. */
  const [leaving, setLeaving] = useState<readonly string[]>([]);
  const [error, setError] = useState<string | null>(null);

  // Left open over night, it would still show yesterday.
  useReturnToApp(() => {
    const now = today();
    // A day chosen on purpose stays, and so does one whose slot is being typed. On the same date
    // there is nothing to change.
    if (!wasToday || isTyping || now.day.getTime() === day.getTime()) return;
    setDay(now);
    // The week follows only if it was the one with the old day. From Sunday 14 to Monday 15 June
    // it moves from the 8th to the 15th; a week the user had leafed to stays.
    if (startOfWeek(day).getTime() === monday.getTime()) setMonday(startOfWeek(now.day));
  });

  // A week can touch two months, and the chosen day may lie outside the week on show, so its month
  // is read too.
  const months = monthsOf([day, ...weekFrom(monday)]);
  const own = useRecords(`calendar:${businessId}:${months}`, async () => {
    const events = await Promise.all(
      months.map((month) => {
        // '2026-06' becomes 2026 and 6; the service counts months from 0, so it is asked for 5.
        const [year, number] = month.split('-').map(Number) as [number, number];
        return getCalendarEventsForMonth(businessId, year, number - 1);
      }),
    );
    return { events: events.flat(), removed: await getRemovedCalendarEventIds(businessId) };
  });
  const live = useReplies<Record<string, { events: CalendarEvent[] }>>(
    `calendarLive:${businessId}:${months}`,
    Object.fromEntries(
      months.map((month) => [month, () => getBusinessCalendarEventsLive(businessId, month)]),
    ),
  );

  // An effect event sees the latest `own` and `live` each time, so the timer needn't be restarted
  // when the months change.
  const refresh = useEffectEvent(async (isShown: () => boolean) => {
    // A failed sync, for instance without a network, is passed over so that the reading below
    // still takes place.
    await runSyncCycle(httpTransport).catch(() => {});
    // The sync may end after the screen has lost focus; then nothing is read.
    if (isShown()) await Promise.all([own.reload(), live.reload()]);
  });
  useFocusEffect(
    useCallback(() => {
      let shown = true;
      startPush();
      const timer = setInterval(() => refresh(() => shown), REFRESH_MS);
      return () => {
        shown = false;
        clearInterval(timer);
      };
    }, []),
  );

  const stored = own.data?.events ?? [];
  // Removed ids count as known here, otherwise a slot just deleted on this phone would return with
  // the next live reply that still has it.
  const onPhone = new Set([...stored.map(({ id }) => id), ...(own.data?.removed ?? [])]);
  const elsewhere = months.flatMap((month) => live.replies[month]?.events ?? []);
  const events = [...stored, ...elsewhere.filter(({ id }) => !onPhone.has(id))].filter(
    ({ id }) => !leaving.includes(id),
  );

  return {
    day,
    monday,
    loading: own.loading,
    error,
    markedDays: new Set(events.map(({ eventDate }) => eventDate)),
    events: events
      .filter(({ eventDate }) => eventDate === dayKey(day))
      .sort((one, other) => one.startTime.localeCompare(other.startTime)),
    selectDay: (date: Date) => {
      // Tapping today's date again makes the day follow the calendar over midnight once more.
      setDay({ day: date, wasToday: date.getTime() === today().day.getTime() });
      setError(null);
    },
    moveWeek: (weeks: number) => setMonday(addDays(monday, 7 * weeks)),
    add: async (slot: Slot) => {
      const [start, end] = [slot.startMinutes, slot.endMinutes].map(timeFromMinutes) as [string, string];
      await addCalendarEvent(businessId, userId, dayKey(day), start, end, slot.title.trim(), slot.isBlocking);
      await own.reload();
    },
    remove: async ({ id }: CalendarEvent) => {
      setError(null);
      // Hides the slot at once, before the work below is done.
      setLeaving((others) => [...others, id]);
      try {
        // Another phone may have added it a moment ago: there is no record here yet that could be archived.
        if (!onPhone.has(id)) {
          const { errorMessage } = await pullAnew(businessId, userId);
          if (errorMessage) throw new Error(errorMessage);
        }
        await removeCalendarEvent(businessId, id);
      } catch (failure) {
        setError(friendlyError(failure) || t('common.error'));
      }
      // Reloaded before the id is let go, so a removed slot doesn't flash up again. If the removal
      // failed, the slot reappears beside the error.
      await own.reload();
      setLeaving((others) => others.filter((other) => other !== id));
    },
  };
}

export type Calendar = ReturnType<typeof useCalendar>;
