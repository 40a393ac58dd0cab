import type { ServiceDatabase } from '../database';
import { listRecords } from '../records';
import type { Refusal } from '../refusals';
import { limitTries } from '../wrongTries';
import { type Account, findAccount, isPassword, type SignedInPerson } from './accounts';

const check = limitTries(10);

/**
 * For a sign-in. A phone that has signed in to the account before has tries of its own: otherwise a stranger could lock
 * the trader out.
 */
export function checkPassword(
  db: ServiceDatabase,
  account: Account | null,
  { password, deviceIdentifier }: { password?: unknown; deviceIdentifier?: unknown },
  otherwise: Refusal,
): asserts account {
  if (!account) throw otherwise;
  const { user_id: userId } = account;
  const isKnown = listRecords(db, 'USER_DEVICE', userId).some(
    (row) => row.device_identifier && row.device_identifier === deviceIdentifier,
  );
  check(`${userId} ${isKnown ? deviceIdentifier : ''}`, isPassword(account, password), otherwise);
}

/** For who is signed in, and may only have found the phone. */
export function checkOwnPassword(
  db: ServiceDatabase,
  { userId, session }: SignedInPerson,
  password: unknown,
  otherwise: Refusal,
): void {
  check(`${userId} ${session}`, isPassword(findAccount(db, 'user_id', userId), password), otherwise);
}
