import { dayKey } from '@/services/dates';
import { getCalendarEventsForDay } from '@/services/home/calendarEvents';
import { localRule } from './localRule';

export const todaysScheduleRule = localRule(
  { id: 'RULE_TODAYS_SCHEDULE', domain: 'CREANCES' },
  async (businessId) => {
    const date = dayKey(Date.now());
    const { length: count } = await getCalendarEventsForDay(businessId, date);
    if (count === 0) return [];
    return [
      {
        // Each day has its own: that of yesterday ends with the first run of today.
        deterministicKey: `obs-schedule-${businessId}-${date}`,
        observationType: 'FACT',
        severity: 55,
        target: { screen: 'Calendar' },
        payload: { count, date },
        explanationChain: ["Rendez-vous/reservations enregistres sur le calendrier du commerce aujourd'hui"],
      },
    ];
  },
);
