import { Contact, ContactField, requestPermissionsAsync } from 'expo-contacts';

export interface PhoneContact {
  /** Empty when the phone has none. */
  name: string;
  /** As the phone stores them. */
  phoneNumbers: string[];
}

/** Asks the user once, then reads the phone's address book in its own order; null when that is refused. */
export async function readContacts(): Promise<PhoneContact[] | null> {
  const { granted } = await requestPermissionsAsync();
  if (!granted) return null;
  const contacts = await Contact.getAllDetails([ContactField.FULL_NAME, ContactField.PHONES]);
  return contacts.map(({ fullName, phones }) => ({
    name: fullName ?? '',
    phoneNumbers: (phones ?? []).map(({ number }) => number ?? ''),
  }));
}
