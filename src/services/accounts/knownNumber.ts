import { checkPhoneExists, type KnownPhone } from '@/api/auth';
import { inTodaysForm, spellingsOf } from '@/services/phoneNumbers';

export interface NumberAtService extends KnownPhone {
  /** As the service has it; today's form when it doesn't know the number. */
  phoneNumber: string;
}

/**
 * Whose number it is for the service, however it is written there; null without an answer. Asked before each first code:
 * whoever gets one for the other spelling of their number would have a second account.
 */
export async function findNumberAtService(phoneNumber: string): Promise<NumberAtService | null> {
  const spellings = spellingsOf(phoneNumber);
  const answers = await Promise.all(spellings.map(checkPhoneExists));
  for (const [index, { verified, hasPassword, networkError }] of answers.entries()) {
    if (networkError) return null;
    if (verified) return { phoneNumber: spellings[index]!, verified, hasPassword };
  }
  return { phoneNumber: inTodaysForm(phoneNumber), verified: false, hasPassword: false };
}

/** The form of a number to which a code may go; null without an answer. Where there is only one, nobody is asked. */
export async function findNumberForCode(phoneNumber: string): Promise<string | null> {
  if (spellingsOf(phoneNumber).length === 1) return phoneNumber;
  return (await findNumberAtService(phoneNumber))?.phoneNumber ?? null;
}
