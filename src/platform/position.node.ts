import type * as phone from './position';

let fix: phone.PositionFix = { outcome: 'refused' };

export const findPosition: typeof phone.findPosition = async () => fix;

/** Where the next searches find the phone, as a test decides it. */
export function putPhoneAt(next: phone.PositionFix): void {
  fix = next;
}
