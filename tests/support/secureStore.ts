/** A key of the phone's keystore. `broken`: it is still there, and can't be used; `lost`: the next write makes a new one. */
type KeyState = 'whole' | 'broken' | 'lost';

const WITHOUT_NAME = 'key_v1';

/**
 * Does what `expo-secure-store` does on Android: the values lie in a file, each encrypted with the key of its
 * `keychainService`. Removing needs no key.
 */
export function newSecureStore() {
  const file = new Map<string, string>();
  const keys = new Map<string, KeyState>();
  let failures = 0;

  const needKey = (service: string) => {
    if (failures > 0) {
      failures--;
      throw new Error('Keystore busy');
    }
    if (keys.get(service) === 'broken') throw new Error('Could not encrypt or decrypt the value');
  };
  const library = {
    async getItemAsync(key: string, { keychainService = WITHOUT_NAME } = {}): Promise<string | null> {
      const place = `${keychainService}-${key}`;
      const stored = file.get(place);
      if (stored === undefined) return null;
      needKey(keychainService);
      if (keys.get(keychainService) === 'whole') return stored;
      file.delete(place);
      return null;
    },
    async setItemAsync(key: string, value: string, { keychainService = WITHOUT_NAME } = {}): Promise<void> {
      needKey(keychainService);
      if (keys.get(keychainService) !== 'whole') {
        // What the lost one has encrypted can't be read with the new one either.
        for (const place of file.keys()) if (place.startsWith(`${keychainService}-`)) file.delete(place);
        keys.set(keychainService, 'whole');
      }
      file.set(`${keychainService}-${key}`, value);
    },
    async deleteItemAsync(key: string, { keychainService = WITHOUT_NAME } = {}): Promise<void> {
      file.delete(`${keychainService}-${key}`);
    },
  };
  return {
    library,
    /** What a system update does to the first key. */
    turnKey: (state: KeyState) => void keys.set(WITHOUT_NAME, state),
    failNext: (times: number) => {
      failures = times;
    },
    countStored: () => file.size,
  };
}
