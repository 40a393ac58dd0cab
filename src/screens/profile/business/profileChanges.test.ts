/*
 * Checks which columns a draft would write when compared with the one that was opened. Each case
 * copies that draft and replaces a few fields, so whatever else shows up in the result is an
 * error.
 */
import type { BusinessRow } from '@/db/rows';
import { seedEditorWeek } from '@/services/profile/weeklyHours';
import { draftOf, profileChanges } from './profileChanges';

const opened = draftOf({
  business_name: 'Chez Awa',
  business_type: 'Atelier',
  default_currency: 'XOF',
  city: 'Lomé',
  extra_phone_numbers: '["+22890112233"]',
} as BusinessRow);

test('only what was changed is saved', () => {
  expect(profileChanges(opened, { ...opened, name: ' Chez Awa ' })).toEqual({});
  expect(profileChanges(opened, { ...opened, city: ' ', address: 'Marché 3' })).toEqual({
    city: null,
    address: 'Marché 3',
  });
});

test('of further numbers the whole ones are kept', () => {
  // Trimmed, the first has 12 characters and stays. '+229' has four, one short of the minimum, and
  // is dropped like the empty one.
  const extraPhones = ['  +22891112233 ', '+229', ''].map((number, key) => ({ key, number }));
  expect(profileChanges(opened, { ...opened, extraPhones })).toEqual({
    extraPhoneNumbers: '["+22891112233"]',
  });
  expect(profileChanges(opened, { ...opened, extraPhones: [] })).toEqual({ extraPhoneNumbers: null });
});

test('touched hours are written whole', () => {
  const week = seedEditorWeek(null, null, null, 'MON');
  expect(profileChanges(opened, { ...opened, week })).toMatchObject({
    openingTime: '08:00',
    closingTime: '19:00',
    openDays: 'MON',
  });
});
