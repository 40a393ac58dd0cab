const listeners = new Set<(address: string) => void>();

export function onLink(listener: (address: string) => void): () => void {
  listeners.add(listener);
  return () => listeners.delete(listener);
}

/** Opens the app by a link, as a test does it. */
export function openLink(address: string): void {
  for (const listener of [...listeners]) listener(address);
}

/** There is nothing outside the app. */
export async function openAddress(_address: string): Promise<void> {}
