import type { ReseauIdentity } from '@/services/accounts/reseauIdentity';

/** Who the user can be, and who is open now. */
export interface Speakers {
  userId: string;
  businessId: string | null;
  activeIdentity: ReseauIdentity | null;
  availableIdentities: readonly ReseauIdentity[];
  /** As whom the conversation was opened from a list. */
  chosenId?: string;
}

/**
 * The identity that speaks in a conversation: whose messages are the user's own, and in whose name everything is sent.
 * The active identity may have no part in it.
 */
export function getSpeakingIdentity(
  participantIds: readonly string[],
  { userId, businessId, activeIdentity, availableIdentities, chosenId }: Speakers,
): string {
  if (chosenId && participantIds.includes(chosenId)) return chosenId;
  const mine = availableIdentities.filter(({ id }) => participantIds.includes(id));
  const person = mine.find(({ isPersonal }) => isPersonal);
  // Who writes with their employer is not the employer.
  if (person && mine.every(({ isPersonal, isOwned }) => isPersonal || !isOwned)) return person.id;
  // Someone can be both sides, such as the owner of two shops that trade with each other.
  const open = [activeIdentity?.id, businessId].find((openId) => mine.some(({ id }) => id === openId));
  return open ?? mine[0]?.id ?? activeIdentity?.id ?? userId;
}

/** Whom the user talks with. It may also be the user: as the other one of two shops. */
export function getOtherIdentity(
  participantIds: readonly string[],
  speakingId: string,
  { availableIdentities }: Pick<Speakers, 'availableIdentities'>,
): string | null {
  const isMine = (participant: string) => availableIdentities.some(({ id }) => id === participant);
  const others = participantIds.filter((id) => id !== speakingId);
  return others.find((id) => !isMine(id)) ?? others[0] ?? null;
}
