import { isPasswordPromptDismissed } from '@/api/sessionStorage';
import type { BusinessRow, UserRow } from '@/db/rows';
import { getBusinessById } from '@/services/accounts/businesses';
import { getUserById } from '@/services/accounts/users';
import { keepLoaded } from '@/ui/useCachedLoad';
import { greetingAt } from './greeting';

export const headKey = (businessId: string): string => `accueil:${businessId}`;

/** Who is greeted, and for which business: read first, so that the way to a sale is there at once. */
export const loadHead = async (businessId: string, userId: string) =>
  headOf(...(await Promise.all([getBusinessById(businessId), getUserById(userId)])));

const headOf = async (business: BusinessRow | null, user: UserRow | null) => ({
  greeting: greetingAt(new Date().getHours()),
  firstName: user?.first_name ?? '',
  businessName: business?.business_name ?? '',
  logoUri: business?.logo_uri ?? null,
  wantsPassword: !!user && !user.password_hash && !(await isPasswordPromptDismissed(user.id)),
});

/** For a start, which has just read both: the home screen then shows at once. */
export async function keepHead(business: BusinessRow, user: UserRow): Promise<void> {
  keepLoaded(user.id, headKey(business.id), await headOf(business, user));
}
