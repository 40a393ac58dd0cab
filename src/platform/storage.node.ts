const items = new Map<string, string>();

export const readItem = async (key: string): Promise<string | null> => items.get(key) ?? null;

export async function writeItem(key: string, value: string): Promise<void> {
  items.set(key, value);
}

export async function deleteItem(key: string): Promise<void> {
  items.delete(key);
}
