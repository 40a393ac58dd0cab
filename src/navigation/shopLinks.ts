import { StackActions } from '@react-navigation/native';
import { BOUTIQUE_BASE_URL } from '@/api/config';
import { onLink } from '@/platform/links';
import { navigationRef } from './navigationRef';
import { whenBusinessOpen } from './whenStarted';

const PREFIXES = [`${BOUTIQUE_BASE_URL}/`, 'sorimo://'];

/** The shop that a link leads to: `boutique/<slug>` under one of the prefixes. Nothing else in a link counts. */
export function getLinkedShop(address: string): string | null {
  const prefix = PREFIXES.find((start) => address.startsWith(start));
  if (!prefix) return null;
  const slug = /^boutique\/([^/?#]+)\/?(?:[?#]|$)/.exec(address.slice(prefix.length))?.[1];
  try {
    return slug ? decodeURIComponent(slug) : null;
  } catch {
    return null;
  }
}

/**
 * Opens linked shops on top of the open business. A link that comes earlier waits for one, also across a sign-in; of
 * several, the last one counts.
 */
export function openLinkedShops(): void {
  let waiting: string | null = null;
  onLink(async (address) => {
    const slug = getLinkedShop(address);
    if (!slug) return;
    waiting = slug;
    await whenBusinessOpen();
    if (waiting !== slug) return;
    waiting = null;
    navigationRef.dispatch(StackActions.push('Boutique', { slug }));
  });
}
