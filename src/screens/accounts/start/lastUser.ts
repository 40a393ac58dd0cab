import { loadSession } from '@/api/sessionStorage';
import type { BusinessRow, UserRow } from '@/db/rows';
import { catchUpOnLogin } from '@/screens/accounts/signin/completeLogin';
import { keepHead } from '@/screens/home/accueil/head';
import { findBusinessToOpen } from '@/services/accounts/businesses';
import { getSignedInUser } from '@/services/accounts/users';

interface LastUser {
  user: UserRow;
  business: BusinessRow;
}

let finding: Promise<LastUser | null> | null = null;

/** Has the phone read who opens the app while its first screen is still drawn. */
export function beginFindingLastUser(): void {
  finding = findLastUser();
  // Whoever takes it hears of a failure.
  finding.catch(() => {});
}

/** The person of the stored session with the business that opens for them, if this phone holds both. */
export function takeLastUser(): Promise<LastUser | null> {
  const found = finding ?? findLastUser();
  finding = null;
  return found;
}

async function findLastUser(): Promise<LastUser | null> {
  const session = await loadSession();
  const user = session && (await getSignedInUser(session));
  if (!user) return null;
  const find = () => findBusinessToOpen(user.id);
  let business = await find();
  if (!business) {
    // The app may have been closed before the first sign-in had brought the shop.
    await catchUpOnLogin(user.id);
    business = await find();
  }
  if (!business) return null;
  await keepHead(business, user);
  return { user, business };
}
