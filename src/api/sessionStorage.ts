import * as storage from '@/platform/storage';
import { clearReadCache } from './readCacheFile';
import { parseJson } from './replies';

const TOKEN = 'sorimo_session_token';
const PHONE = 'sorimo_session_phone';
const PSEUDO = 'sorimo_session_pseudo';
const USER_ID = 'sorimo_session_user_id';
const BUSINESS_ID = 'sorimo_session_business_id';
const PENDING_PASSWORD = 'sorimo_pending_password';
const NEW_ACCOUNT = 'sorimo_new_account';

/**
 * What the secure storage holds, as far as it has been asked: the session is needed for every record that is sent, and
 * each look into the storage takes a cheap phone milliseconds.
 */
const remembered = new Map<string, string | null>();

async function readItem(key: string): Promise<string | null> {
  if (!remembered.has(key)) {
    const stored = await storage.readItem(key);
    // What seems to be missing may be there: a busy phone can't always read it. Written meanwhile, that counts.
    if (stored !== null && !remembered.has(key)) remembered.set(key, stored);
  }
  return remembered.get(key) ?? null;
}

const writeItem = (key: string, value: string): Promise<void> =>
  keep(key, value, storage.writeItem(key, value));
const deleteItem = (key: string): Promise<void> => keep(key, null, storage.deleteItem(key));

async function keep(key: string, value: string | null, stored: Promise<void>): Promise<void> {
  remembered.delete(key);
  try {
    await stored;
    remembered.set(key, value);
  } catch (error) {
    // Now only the storage knows what it holds.
    remembered.delete(key);
    throw error;
  }
}

/** Who is signed in on this phone, as it survives a restart. */
export interface StoredSession {
  /** Null for an account made on the phone that the server does not know yet. */
  token: string | null;
  /** Empty for someone who signed in with an identifier. */
  phoneNumber: string;
  pseudo?: string;
  /** Who that is on this phone, once a business has been open: a number can be changed from another phone. */
  userId?: string;
  /** The business that was open last. */
  businessId: string | null;
}

export async function saveSession(token: string | null, phoneNumber: string, pseudo?: string): Promise<void> {
  const isSamePerson =
    (await readItem(PHONE)) === phoneNumber && ((await readItem(PSEUDO)) || null) === (pseudo || null);
  if (!isSamePerson) {
    // Whoever is named counts as signed in: interrupted before the new name is written, nobody does.
    for (const key of [PHONE, PSEUDO, TOKEN]) await deleteItem(key);
    await clearReadCache();
  }
  if ((await loadPendingPassword(phoneNumber)) === null) await clearPendingPassword();
  await deleteItem(USER_ID);
  await writeOrDelete(TOKEN, token);
  await writeItem(PHONE, phoneNumber);
  await writeOrDelete(PSEUDO, pseudo);
  if (pseudo && (await loadNewAccount())?.pseudo === pseudo) await deleteItem(NEW_ACCOUNT);
}

/** An account that the service has just made. Only its identifier leads back to it. */
export interface NewAccount {
  pseudo: string;
  token: string;
  userId: string;
  deviceId?: string;
  firstName: string;
  lastName: string;
}

/** Keeps the account until its session is stored: the app may be closed before anybody has read the identifier. */
export const saveNewAccount = (account: NewAccount): Promise<void> =>
  writeItem(NEW_ACCOUNT, JSON.stringify(account));

export const loadNewAccount = async (): Promise<NewAccount | null> =>
  parseJson((await readItem(NEW_ACCOUNT)) ?? '') as NewAccount | null;

export const saveSignedInUserId = (userId: string): Promise<void> => writeItem(USER_ID, userId);

export const saveActiveBusinessId = (businessId: string): Promise<void> => writeItem(BUSINESS_ID, businessId);

export async function loadSession(): Promise<StoredSession | null> {
  const token = await readItem(TOKEN);
  const phoneNumber = await readItem(PHONE);
  const pseudo = await readItem(PSEUDO);
  if (!phoneNumber && !pseudo) return null;
  const userId = await readItem(USER_ID);
  return {
    token: token || null,
    phoneNumber: phoneNumber ?? '',
    ...(pseudo ? { pseudo } : {}),
    ...(userId ? { userId } : {}),
    businessId: await readItem(BUSINESS_ID),
  };
}

/** Only what tells one sign-in from another: work done in a person's name asks for it again and again. */
export const loadToken = (): Promise<string | null> => readItem(TOKEN);

/** Signs out. The business records and what waits for the server stay. */
export async function clearStoredSession(): Promise<void> {
  for (const key of [TOKEN, PHONE, PSEUDO, USER_ID, BUSINESS_ID, PENDING_PASSWORD]) await deleteItem(key);
  await clearReadCache();
}

interface PendingPassword {
  phoneNumber: string;
  password: string;
}

/** Keeps a password chosen before its owner's number was confirmed, to be sent after that sign-in. */
export const savePendingPassword = (phoneNumber: string, password: string): Promise<void> =>
  writeItem(PENDING_PASSWORD, JSON.stringify({ phoneNumber, password }));

/** The password that waits for this number, or null. */
export async function loadPendingPassword(phoneNumber: string): Promise<string | null> {
  const pending = parseJson((await readItem(PENDING_PASSWORD)) ?? '') as PendingPassword | null;
  return pending?.phoneNumber === phoneNumber ? pending.password : null;
}

export const clearPendingPassword = (): Promise<void> => deleteItem(PENDING_PASSWORD);

const passwordPrompt = flag('sorimo_password_prompt_dismissed_');
const reseauGuide = flag('sorimo_reseau_guide_dismissed_');
const tradeCatalogSuggestion = flag('sorimo_trade_catalog_dismissed_');
const onlyBuying = flag('sorimo_only_buys_');

/** Per user. */
export const { isSet: isPasswordPromptDismissed, set: dismissPasswordPrompt } = passwordPrompt;
/** Per user. */
export const { isSet: isReseauGuideDismissed, set: dismissReseauGuide } = reseauGuide;
/** Per business. */
export const { isSet: isTradeCatalogSuggestionDismissed, set: dismissTradeCatalogSuggestion } =
  tradeCatalogSuggestion;
/** Per user: they have come to buy, not to open a shop. */
export const { isSet: isOnlyBuying, set: noteOnlyBuying } = onlyBuying;

function flag(keyStart: string) {
  return {
    isSet: async (id: string): Promise<boolean> => (await readItem(keyStart + id)) === '1',
    set: (id: string): Promise<void> => writeItem(keyStart + id, '1'),
  };
}

const writeOrDelete = (key: string, value: string | null | undefined): Promise<void> =>
  value ? writeItem(key, value) : deleteItem(key);
