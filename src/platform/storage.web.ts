export const readItem = async (key: string): Promise<string | null> => localStorage.getItem(key);
export const writeItem = async (key: string, value: string): Promise<void> =>
  localStorage.setItem(key, value);
export const deleteItem = async (key: string): Promise<void> => localStorage.removeItem(key);
