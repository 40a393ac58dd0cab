import type * as phone from './contacts';

let addressBook: phone.PhoneContact[] | null = null;

export const readContacts: typeof phone.readContacts = async () => addressBook;

/** Whom the phone knows, as a test decides it; null when it may not be read. */
export function fillAddressBook(contacts: phone.PhoneContact[] | null): void {
  addressBook = contacts;
}
