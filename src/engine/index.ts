// The advice engine. Loading it registers the rules, so the app's entry does it before any screen opens. Services take
// its modules one by one: the rules import services.
import { registerRule } from './registry';
import { changeDueReminderRule } from './rules/changeDueReminder';
import { debtDueRule } from './rules/debtDue';
import { restockRule } from './rules/restock';
import { todaysScheduleRule } from './rules/todaysSchedule';

export {
  computeLearnedConfidence,
  countResolvedObservations,
  recordObservedOutcome,
  recordPrediction,
} from './learning';
export type { EconomicObservation } from './observation';
export { type EconomicRule, getRegisteredRules, registerRule } from './registry';
export { runAllRules } from './runAllRules';
export {
  countNewObservations,
  markObservationSeen,
  type StoredObservation,
  selectTopObservation,
} from './storedObservations';

for (const rule of [restockRule, debtDueRule, todaysScheduleRule, changeDueReminderRule]) registerRule(rule);
