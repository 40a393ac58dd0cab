/** A browser follows a link by loading the page under its path. */
export function onLink(listener: (address: string) => void): void {
  if (location.pathname !== '/') listener(`sorimo:/${location.pathname}`);
}

export async function openAddress(address: string): Promise<void> {
  window.open(address, '_blank', 'noopener');
}
