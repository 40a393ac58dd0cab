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
    const stored = findRecord(db, 'USER', userId);
    if (!stored) throw refuse(404, 'Compte introuvable.');
    saveRecord(db, 'USER', { ...stored, row: { ...stored.row, expo_push_token: token } });
  });
}
