import { webAddress } from '../socialLinks';

/** What somebody has typed as a link, for a screen that loads nothing else than https: most sites answer there too. */
export const secureAddress = (link: string): string => webAddress(link).replace(/^http:/i, 'https:');

/** The host of an address that may be loaded: https only. null for any other. */
export function secureHost(address: string): string | null {
  try {
    const { protocol, hostname } = new URL(address);
    return protocol === 'https:' && hostname ? hostname.toLowerCase() : null;
  } catch {
    return null;
  }
}

/** Whether an address lies on one of the hosts or below it. */
export function isOnHosts(address: string, hosts: readonly string[]): boolean {
  const host = secureHost(address);
  return host !== null && hosts.some((known) => host === known || host.endsWith(`.${known}`));
}
