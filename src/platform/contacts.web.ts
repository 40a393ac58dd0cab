import type * as phone from './contacts';

/** A browser has no address book of its own; on a phone it may let the user pick people from there. */
interface ContactPicker {
  select: (
    properties: ['name', 'tel'],
    options: { multiple: true },
  ) => Promise<{ name?: string[]; tel?: string[] }[]>;
}

export const readContacts: typeof phone.readContacts = async () => {
  const { contacts } = navigator as { contacts?: ContactPicker };
  if (!contacts) return null;
  const picked = await contacts.select(['name', 'tel'], { multiple: true });
  return picked.map(({ name = [], tel = [] }) => ({ name: name[0] ?? '', phoneNumbers: tel }));
};
