import { deleteItemAsync, getItemAsync, setItemAsync } from 'expo-secure-store';

/**
 * Has a key of its own in the phone's keystore. Phones lose keys, as after a system update: what was written with one can't
 * be read any more then, and nothing new be written.
 */
const SPARE = { keychainService: 'spare' };

/** How long a keystore may be busy, as on a phone that has just been switched on. */
const BUSY_MS = 200;

/** The phone's secure key-value storage. What can't be read counts as missing. */
export async function readItem(key: string): Promise<string | null> {
  const read = () => getItemAsync(key);
  const stored = await read()
    .catch(() => new Promise((resolve) => setTimeout(resolve, BUSY_MS)).then(read))
    .catch(() => null);
  return stored ?? getItemAsync(key, SPARE).catch(() => null);
}

export async function writeItem(key: string, value: string): Promise<void> {
  try {
    await setItemAsync(key, value);
  } catch {
    await setItemAsync(key, value, SPARE);
    return deleteItemAsync(key);
  }
  await deleteItemAsync(key, SPARE);
}

export async function deleteItem(key: string): Promise<void> {
  await deleteItemAsync(key, SPARE);
  await deleteItemAsync(key);
}
