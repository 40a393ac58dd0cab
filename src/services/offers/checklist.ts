import type { BusinessRow, UserRow } from '@/db/rows';

// What buyers want to know of a business before it can be verified.

interface Detail {
  /** After "certification." in the texts. */
  key: string;
  isComplete: (user: Partial<UserRow>, business: Partial<BusinessRow>) => boolean;
}

const isFilled = (value: string | null | undefined): boolean => Boolean(value?.trim());

export const CHECKLIST = [
  { key: 'missingFirstName', isComplete: (user) => isFilled(user.first_name) },
  { key: 'missingUserCity', isComplete: (user) => isFilled(user.city) },
  { key: 'missingUserPhoto', isComplete: (user) => isFilled(user.photo_uri) },
  { key: 'missingBusinessName', isComplete: (_, business) => isFilled(business.business_name) },
  { key: 'missingBusinessType', isComplete: (_, business) => isFilled(business.business_type) },
  { key: 'missingBusinessPhone', isComplete: (_, business) => isFilled(business.phone_number) },
  {
    key: 'missingBusinessAddress',
    isComplete: (_, business) => isFilled(business.address) || isFilled(business.city),
  },
  { key: 'missingLogo', isComplete: (_, business) => isFilled(business.logo_uri) },
  { key: 'missingSpecialty', isComplete: (_, business) => isFilled(business.activity_specialty) },
  {
    key: 'missingHours',
    isComplete: (_, business) =>
      [business.opening_time, business.closing_time, business.open_days].every(isFilled),
  },
  { key: 'missingDescription', isComplete: (_, business) => isFilled(business.boutique_description) },
] as const satisfies Detail[];

export type MissingDetail = (typeof CHECKLIST)[number]['key'];

/** What is still missing, in the order of the list. Without a record, all that stands in it is. */
export const missingDetails = (user: UserRow | null, business: BusinessRow | null): MissingDetail[] =>
  CHECKLIST.filter(({ isComplete }) => !isComplete(user ?? {}, business ?? {})).map(({ key }) => key);
