import type { Translate } from '@/i18n/translate';
import { API_BASE_URL, APP_DOWNLOAD_URL, APP_VERSION } from './config';
import { fieldOf, parseJson } from './replies';
import { readBody } from './replyBody';
import { withTimeLimit } from './timeLimit';

const TIMEOUT_MS = 5_000;

export interface LatestVersion {
  latestVersion: string;
}

/** Advice like that of the rules, about the app itself. */
export interface UpdateAdvice {
  id: 'update-available';
  type: 'SYSTEM';
  title: string;
  message: string;
  isRead: false;
  createdAt: string;
  /** No route: the address opens outside the app. */
  target: { screen: 'ExternalLink'; url: string };
}

/** Asks the service for a newer version of the app. Without an answer there is none. */
export async function checkForUpdate(t: Translate): Promise<UpdateAdvice | null> {
  const version = await fetchLatestVersion().catch(() => null);
  if (!version || !isNewerVersion(version, APP_VERSION)) return null;
  return {
    id: 'update-available',
    type: 'SYSTEM',
    title: t('advice.updateAvailableTitle'),
    message: t('advice.updateAvailableMessage', { version }),
    isRead: false,
    createdAt: new Date().toISOString(),
    target: { screen: 'ExternalLink', url: APP_DOWNLOAD_URL },
  };
}

async function fetchLatestVersion(): Promise<string | null> {
  // Only the wait for an answer is limited: one that has begun to arrive is read to its end.
  const reply = await withTimeLimit(TIMEOUT_MS, (signal) => fetch(`${API_BASE_URL}/app-version`, { signal }));
  if (!reply.ok) return null;
  const version = fieldOf<LatestVersion>(parseJson(await readBody(reply)), 'latestVersion');
  return typeof version === 'string' ? version : null;
}

/** Compares part by part as numbers: 0.10.0 is newer than 0.3.0. */
export function isNewerVersion(candidate: string, current: string): boolean {
  const theirs = candidate.split('.').map(leadingNumber);
  const ours = current.split('.').map(leadingNumber);
  for (let place = 0; place < Math.max(theirs.length, ours.length); place++) {
    const difference = (theirs[place] ?? 0) - (ours[place] ?? 0);
    if (difference !== 0) return difference > 0;
  }
  return false;
}

const leadingNumber = (part: string): number => Number.parseInt(part, 10) || 0;
