import type { Texts } from '../texts';

/**
 * The business, its team and the settings: `businessProfile`, `settings`, `appearance`, `location`, `locationPicker`,
 * `team`, `positions`, `inviteEmployee…`, `editEmployeeRole`, `employeeProfile`, `employeeSpace`, `cv`, `salaireJuste`.
 */
export const profileTexts = {} satisfies Texts;
