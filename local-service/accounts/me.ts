import type { fetchMyProfile, savePushToken } from '@/api/team';
import type { ServiceDatabase } from '../database';
import type { Paths } from '../paths';
import { findRecord, saveRecord } from '../records';
import { refuse } from '../refusals';
import { getUserRow } from './accounts';

/** What concerns the signed-in user alone. */
export function addMePaths({ signedIn }: Paths, db: ServiceDatabase): void {
  signedIn.get<typeof fetchMyProfile>('/me/profile', ({ userId }) => ({
    user: getUserRow(db, userId, userId),
  }));

  signedIn.post<typeof savePushToken>('/me/push-token', ({ userId, body: { token } }) => {
    takeFromOthers(db, token);
    if (!setPushToken(db, userId, token)) throw refuse(404, 'Compte introuvable.');
  });
}

/** Where a person's notifications go. False when nobody has that id. */
export function setPushToken(db: ServiceDatabase, userId: string, token: string | null): boolean {
  const stored = findRecord(db, 'USER', userId);
  if (stored) saveRecord(db, 'USER', { ...stored, row: { ...stored.row, expo_push_token: token } });
  return stored !== null;
}

/** A phone belongs to whoever uses it now: the one before would have their messages shown there. */
function takeFromOthers(db: ServiceDatabase, pushToken: unknown): void {
  const holders = db
    .prepare<unknown[], string>(
      `SELECT id FROM records WHERE type = 'USER' AND json_extract(body, '$.expo_push_token') = ?`,
    )
    .pluck()
    .all(String(pushToken)) as string[];
  for (const id of holders) setPushToken(db, id, null);
}
