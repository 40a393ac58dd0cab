import { dial } from '@/platform/dial';
import { formatPhoneWithCountryCode, inTodaysForm } from './phoneNumbers';

/** Opens the phone's dialler with a stored number, in the form that reaches its owner from every country. */
export const openDialler = (phoneNumber: string): Promise<void> =>
  dial(inTodaysForm(formatPhoneWithCountryCode(phoneNumber)));
