import { deleteItemAsync, getItemAsync, setItemAsync } from 'expo-secure-store';

/** The phone's secure key-value storage. */
export const readItem = (key: string): Promise<string | null> => getItemAsync(key);
export const writeItem = (key: string, value: string): Promise<void> => setItemAsync(key, value);
export const deleteItem = (key: string): Promise<void> => deleteItemAsync(key);
