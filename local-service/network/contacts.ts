import type { sendContactRequest } from '@/api/conversations';
import type { ensureEconomicIdentity, matchContacts } from '@/api/network';
import { formatPhoneWithCountryCode } from '@/services/phoneNumbers';
import { splitPhoneValue } from '@/ui/phoneCountries';
import { listBusinessIds } from '../access';
import { findAccount } from '../accounts/accounts';
import type { ServiceDatabase } from '../database';
import type { Paths } from '../paths';
import { findRecord } from '../records';
import { refuse } from '../refusals';
import { findConversationOf, findOrStartConversation, openConversationAs } from './conversations';
import { checkOwnIdentity, findIdentity } from './identities';
import { postMessage } from './messages';

const LONGEST_ADDRESS_BOOK = 10_000;

/** How people find those whom they know, and write to them for the first time. */
export function addContactPaths({ signedIn }: Paths, db: ServiceDatabase): void {
  // A person's identity is there from the sign-up on.
  signedIn.post<typeof ensureEconomicIdentity>('/network/identities', ({ userId, body }) =>
    checkOwnIdentity(db, userId, body.sourceId),
  );

  // What is asked here is stored nowhere: these are the numbers of people who know nothing of it.
  signedIn.post<typeof matchContacts>('/contacts/match', ({ userId, body }) => {
    if (!Array.isArray(body.phoneNumbers)) throw refuse(400, 'Numéros illisibles.');
    const dialCode = dialCodeOf(db, userId);
    const phoneNumbers = body.phoneNumbers.slice(0, LONGEST_ADDRESS_BOOK).map(String);
    return {
      matches: [...new Set(phoneNumbers)].flatMap((matchedPhoneNumber) => {
        const account = readings(matchedPhoneNumber, dialCode)
          .map((number) => findAccount(db, 'phone_number', number))
          .find(Boolean);
        if (!account || account.user_id === userId) return [];
        const name = findIdentity(db, account.user_id)?.name ?? '';
        return [{ matchedPhoneNumber, userId: account.user_id, name }];
      }),
    };
  });

  signedIn.post<typeof sendContactRequest>('/network/interactions/contact-request', ({ userId, body }) => {
    const { fromIdentityId: from, toUserId: to, content } = body;
    checkOwnIdentity(db, userId, from);
    if (!findAccount(db, 'user_id', String(to))) throw refuse(404, 'Cette personne est introuvable.');
    if (typeof content !== 'string' || !content.trim()) throw refuse(400, 'Message vide.');
    // The same words for who hasn't answered and for who doesn't want to.
    const known = findConversationOf(db, from, to);
    if (known?.awaiting_acceptance_by === to) {
      throw refuse(409, "Votre premier message attend encore d'être accepté.");
    }
    if (known) openConversationAs(db, userId, known.id, from);
    const conversation = findOrStartConversation(db, { from, to, needsAcceptance: true });
    postMessage(db, conversation, { senderId: from, writerId: userId, content: content.trim() });
    return { interactionId: conversation.id };
  });
}

/** The country of who signed up without a number is that of one of their businesses. */
function dialCodeOf(db: ServiceDatabase, userId: string): string | null {
  const ofBusinesses = () =>
    listBusinessIds(db, userId).map((id) => findRecord(db, 'BUSINESS', id)?.row.phone_number);
  const number = findAccount(db, 'user_id', userId)?.phone_number ?? ofBusinesses().find(Boolean);
  return number ? splitPhoneValue(formatPhoneWithCountryCode(number)).country.dialCode : null;
}

/** A number as accounts have it. Without a dial code it is one of the asker's country, or its "+" was left out. */
function readings(typed: string, dialCode: string | null): string[] {
  const digits = typed.replace(/\D/g, '');
  if (!digits) return [];
  if (typed.trim().startsWith('+')) return [`+${digits}`];
  if (digits.startsWith('00')) return [`+${digits.slice(2)}`];
  return [...(dialCode ? [`+${dialCode}${digits}`] : []), `+${digits}`];
}
