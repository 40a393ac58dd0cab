import type { BusinessRow } from '@/db/rows';
import type { BusinessProfile } from '@/services/accounts/businesses';
import { MAX_EXTRA_PHONES, parseExtraPhones } from '@/services/phoneNumbers';
import { hoursColumnsFromWeek, type Week, withShownTimes } from '@/services/profile/weeklyHours';

/** What the editor holds while somebody types. */
export interface ProfileDraft {
  name: string;
  sector: string;
  currency: string;
  phone: string;
  /** Each with a key of its own, as the inputs keep what they were built with. */
  extraPhones: { key: number; number: string }[];
  specialty: string;
  address: string;
  city: string;
  receiptMessage: string;
  description: string;
  /** Null until the hours are touched. */
  week: Week | null;
}

export const draftOf = (business: BusinessRow): ProfileDraft => ({
  name: business.business_name,
  sector: business.business_type,
  currency: business.default_currency,
  phone: business.phone_number ?? '',
  extraPhones: parseExtraPhones(business.extra_phone_numbers).map((number, key) => ({ key, number })),
  specialty: business.activity_specialty ?? '',
  address: business.address ?? '',
  city: business.city ?? '',
  receiptMessage: business.custom_receipt_message ?? '',
  description: business.boutique_description ?? '',
  week: null,
});

/** A dial code alone is no number. */
const SHORTEST_NUMBER = 5;

const numbersOf = ({ extraPhones }: ProfileDraft): string | null => {
  const numbers = extraPhones.map(({ number }) => number.trim());
  const whole = numbers.filter((number) => number.length >= SHORTEST_NUMBER).slice(0, MAX_EXTRA_PHONES);
  return whole.length > 0 ? JSON.stringify(whole) : null;
};

const fieldsOf = (draft: ProfileDraft) => ({
  businessName: draft.name.trim(),
  businessType: draft.sector,
  defaultCurrency: draft.currency,
  phoneNumber: draft.phone.trim() || null,
  extraPhoneNumbers: numbersOf(draft),
  activitySpecialty: draft.specialty.trim() || null,
  address: draft.address.trim() || null,
  city: draft.city.trim() || null,
  customReceiptMessage: draft.receiptMessage.trim() || null,
  boutiqueDescription: draft.description.trim() || null,
});

/** Only what was changed here: another phone may have changed the rest meanwhile. */
export function profileChanges(opened: ProfileDraft, draft: ProfileDraft): Partial<BusinessProfile> {
  const before: Record<string, string | null> = fieldsOf(opened);
  const changed = Object.entries(fieldsOf(draft)).filter(([field, value]) => before[field] !== value);
  return {
    ...Object.fromEntries(changed),
    ...(draft.week && hoursColumnsFromWeek(withShownTimes(draft.week))),
  };
}
