import type { BusinessCalendarEventRow } from '@/db/rows';
import { type Area, type Deed, read } from '../area';

const runRules: Deed = ({ app, businessId }) => app.runAllRules(businessId);

const keepSlot: Deed = ({ app, businessId, userId }, random) =>
  app.addCalendarEvent(
    businessId,
    userId,
    new Date().toISOString().slice(0, 10),
    '10:00',
    '11:00',
    `Client ${random.upTo(1000)}`,
    random.chance(0.5),
  );

const freeSlot: Deed = async (actor, random) => {
  const slot = random.pick(await read<BusinessCalendarEventRow>(actor, 'business_calendar_events'));
  if (slot) await actor.app.removeCalendarEvent(actor.businessId, slot.id);
};

export const home: Area = {
  deeds: {
    'run the rules': [2, runRules],
    'keep a slot': [1, keepSlot],
    'free a slot': [1, freeSlot],
  },
};
