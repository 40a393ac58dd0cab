import { StackActions } from '@react-navigation/native';
import { BOUTIQUE_BASE_URL } from '@/api/config';
import { onLink } from '@/platform/links';
import { navigationRef } from './navigationRef';
import { whenBusinessOpen } from './whenStarted';

const PREFIXES = [`${BOUTIQUE_BASE_URL}/`, 'sorimo://'];

export interface LinkedShop {
  slug: string;
  /** Of a cart that somebody recommends there. */
  recToken?: string;
}

/** The shop that a link leads to: `boutique/<slug>` under one of the prefixes. Of the rest only a cart's token counts. */
export function getLinkedShop(address: string): LinkedShop | null {
  const prefix = PREFIXES.find((start) => address.startsWith(start));
  if (!prefix) return null;
  const slug = /^boutique\/([^/?#]+)\/?(?:[?#]|$)/.exec(address.slice(prefix.length))?.[1];
  const recToken = /\?(?:[^#]*&)?rec=([A-Za-z0-9]+)(?:[&#]|$)/.exec(address)?.[1];
  try {
    return slug ? { slug: decodeURIComponent(slug), ...(recToken && { recToken }) } : null;
  } catch {
    return null;
  }
}

/**
 * Opens linked shops on top of the open business. A link that comes earlier waits for one, also across a sign-in; of
 * several, the last one counts. Gives what ends it.
 */
export function openLinkedShops(): () => void {
  let last: LinkedShop | null = null;
  return onLink(async (address) => {
    const shop = getLinkedShop(address);
    if (!shop) return;
    last = shop;
    await whenBusinessOpen();
    if (last === shop) navigationRef.dispatch(StackActions.push('Boutique', { ...shop }));
  });
}
