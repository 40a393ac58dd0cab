import { type AuthResult, setPassword } from '@/api/auth';
import { CONNECTION_FAILED, isDecision } from '@/api/replies';
import { clearPendingPassword, loadPendingPassword, loadSession, saveSession } from '@/api/sessionStorage';
import type { BusinessRow, UserRow } from '@/db/rows';
import { detectCurrency } from '@/i18n/phoneDefaults';
import { registerForPushNotifications } from '@/navigation/pushNotifications';
import { createBusiness, findBusinessToOpen, getBusinessesForUser } from '@/services/accounts/businesses';
import { registerDevice } from '@/services/accounts/devices';
import { forgetPermissionsOfOthers } from '@/services/accounts/permissions';
import {
  claimAccountByIdentifier,
  claimAccountByPhone,
  fillFromProfile,
} from '@/services/accounts/signedInAccount';
import { isSomeoneElseSignedIn, markPasswordSet, markPhoneVerified } from '@/services/accounts/users';
import { askMyBusinesses, bringBusinesses, followMyBusinesses } from '@/sync/myBusinesses';
import { startPush } from '@/sync/startPush';
import { retryBlockedOperations } from '@/sync/status';

// Turns a sign-in that the server has accepted into a working session on this phone. Each step waits for the one
// before it; a step that stops the sequence throws a sentence for the user, and the whole may be run again.

/** A successful reply to a sign-in. */
export type SignedIn = AuthResult & { token: string };

/** Who works on this phone now, and the business to open. */
export interface CompletedLogin {
  user: UserRow;
  business: BusinessRow;
}

/** After a one-time code, or a phone number and its password. */
export async function completeLocalLogin(
  phoneNumber: string,
  { token, userId, deviceId, isNewUser }: SignedIn,
  passwordLogin = false,
): Promise<CompletedLogin> {
  const log = '[completeLocalLogin]';
  const user = await claimAccountByPhone(phoneNumber, { serverId: userId, isNew: isNewUser });
  await beginSession(token, phoneNumber);
  const passwordSent = await sendPendingPassword(token, phoneNumber);
  if (passwordLogin || passwordSent)
    await attempt(`${log} echec markPasswordSet`, () => markPasswordSet(user.id));
  await attempt(`${log} echec markPhoneVerified`, () => markPhoneVerified(user.id));
  return finish(user, { deviceId, isNew: isNewUser === true, log });
}

/** After account creation, which knows the person's name, or a login identifier and its password. */
export async function completeLoginPseudo(
  pseudo: string,
  { token, userId, deviceId }: SignedIn,
  newName?: { firstName: string; lastName: string },
): Promise<CompletedLogin> {
  const log = '[completeLoginPseudo]';
  const isNew = newName !== undefined;
  const user = await claimAccountByIdentifier(pseudo, { serverId: userId, isNew }, newName);
  await beginSession(token, '', pseudo);
  return finish(user, { deviceId, isNew, log });
}

/** For an account that only this phone knows: no token and no server. Gives the business to open. */
export async function openInstantAccount(userId: string, phoneNumber: string): Promise<BusinessRow> {
  await saveSession(null, phoneNumber);
  await forgetPermissionsOfOthers(userId);
  return (await findBusinessToOpen(userId)) ?? createFirstBusiness(userId);
}

/**
 * Comes after the account has got the server's id: with a token, an app that is closed at any moment goes on sending,
 * and nothing asks the person to sign in again.
 */
async function beginSession(token: string, phoneNumber: string, pseudo?: string): Promise<void> {
  // What an account recorded before the server knew it was refused so far; its rows now name the server's id.
  await retryBlockedOperations();
  await saveSession(token, phoneNumber, pseudo);
}

/** Sends a password that was chosen before the number was confirmed. A refused one is not kept. */
async function sendPendingPassword(token: string, phoneNumber: string): Promise<boolean> {
  try {
    const password = await loadPendingPassword(phoneNumber);
    if (!password) return false;
    const { success, status } = await setPassword(token, password);
    // Without an answer, the next start sends it again: its owner counts on it.
    if (success || isDecision(status)) await clearPendingPassword();
    return success;
  } catch {
    return false;
  }
}

interface Finish {
  deviceId?: string;
  isNew: boolean;
  /** Begins each line in the console. */
  log: string;
}

/** What both ways in share once it is known whose account it is. */
async function finish(user: UserRow, { deviceId, isNew, log }: Finish): Promise<CompletedLogin> {
  await fillFromProfile(user, isNew);
  await forgetPermissionsOfOthers(user.id);
  await attempt(`${log} echec registerDevice`, () => registerDevice(user.id, deviceId));
  const business = await bringBusinessToOpen(user.id, isNew);
  startPush();
  return { user, business };
}

/** The business to open, once all of the person's are on the phone; a new person gets a first one. */
async function bringBusinessToOpen(userId: string, isNewPerson: boolean): Promise<BusinessRow> {
  const listed = await askMyBusinesses();
  await bringBusinesses(listed ?? [], userId);
  const known = await findBusinessToOpen(userId);
  if (known) return known;
  if (!listed && !isNewPerson) throw new Error(CONNECTION_FAILED);
  if (listed?.some((business) => business.membership_status !== 'INACTIVE')) {
    throw new Error(
      "Vos commerces existent mais n'ont pas pu etre synchronises sur cet appareil. Reessayez avec une meilleure connexion.",
    );
  }
  return createFirstBusiness(userId);
}

/** Does, at a later start, what a sign-in on a bad line has left out: the person would take a shop for lost. */
export async function catchUpOnLogin(userId: string): Promise<void> {
  const session = await loadSession();
  if (!session?.token || (await isSomeoneElseSignedIn(userId))) return;
  if (await sendPendingPassword(session.token, session.phoneNumber)) {
    await markPasswordSet(userId);
    // With a new password, the service forgets where notifications go.
    registerForPushNotifications().catch(() => {});
  }
  await followMyBusinesses(userId);
}

async function createFirstBusiness(ownerUserId: string): Promise<BusinessRow> {
  await createBusiness({ ownerUserId, defaultCurrency: detectCurrency() });
  const [first] = await getBusinessesForUser(ownerUserId);
  return first!;
}

/** A step without which the sign-in still holds. */
async function attempt(failure: string, step: () => Promise<void>): Promise<void> {
  try {
    await step();
  } catch (error) {
    console.warn(failure, error);
  }
}
