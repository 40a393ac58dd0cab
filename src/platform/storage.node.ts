const items = new Map<string, string>();

/** A phone's secure storage takes no other keys, and a browser's takes all: only here would anybody notice. */
function check(key: string): void {
  if (!/^[\w.-]+$/.test(key)) throw new Error(`No phone stores anything under "${key}"`);
}

export async function readItem(key: string): Promise<string | null> {
  check(key);
  return items.get(key) ?? null;
}

export async function writeItem(key: string, value: string): Promise<void> {
  check(key);
  items.set(key, value);
}

export async function deleteItem(key: string): Promise<void> {
  check(key);
  items.delete(key);
}
