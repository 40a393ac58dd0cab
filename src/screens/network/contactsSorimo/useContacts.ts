import { useEffect, useState } from 'react';
import { type ContactMatch, matchContacts } from '@/api/network';
import { readContacts } from '@/platform/contacts';
import { showAnswer } from '@/ui/showAnswer';

/** Somebody of the phone's address book, by their first number as the phone stores it. */
export interface Contact {
  name: string;
  phoneNumber: string;
}

export type Contacts =
  | { state: 'loading' | 'unavailable' }
  | {
      state: 'ready';
      matched: { contact: Contact; match: ContactMatch }[];
      others: Contact[];
      /** Otherwise nobody knows who of them is on the network. */
      areCompared: boolean;
    };

/** The phone's contacts, parted by whether they are on the network. They are kept nowhere. */
export function useContacts(): Contacts {
  const [contacts, setContacts] = useState<Contacts>({ state: 'loading' });
  useEffect(() => showAnswer(loadContacts(), setContacts, () => setContacts({ state: 'unavailable' })), []);
  return contacts;
}

async function loadContacts(): Promise<Contacts> {
  const stored = await readContacts();
  if (!stored) return { state: 'unavailable' };
  const contacts = stored.flatMap(({ name, phoneNumbers: [phoneNumber] }) =>
    phoneNumber ? [{ name: name || 'Contact', phoneNumber }] : [],
  );
  const { data } = await matchContacts(contacts.map(({ phoneNumber }) => phoneNumber));
  const matches = new Map(data?.matches?.map((match) => [match.matchedPhoneNumber, match]));
  return {
    state: 'ready',
    matched: contacts.flatMap((contact) => {
      const match = matches.get(contact.phoneNumber);
      return match ? [{ contact, match }] : [];
    }),
    others: contacts.filter(({ phoneNumber }) => !matches.has(phoneNumber)),
    areCompared: Boolean(data?.matches),
  };
}
