/** A browser follows a link by loading the page under its path and query. */
export function onLink(listener: (address: string) => void): () => void {
  if (location.pathname !== '/') listener(`sorimo:/${location.pathname}${location.search}`);
  return () => {};
}

export async function openAddress(address: string): Promise<void> {
  window.open(address, '_blank', 'noopener');
}
