import { type IdentityLookup, lookupIdentityByPhone } from '@/api/network';
import { useCachedLoad } from './useCachedLoad';

type FoundIdentity = Extract<IdentityLookup, { found: true }>;

/** Who on the network has a customer's number; null as long as that is unknown. */
export function useIdentityOf(phoneNumber?: string | null, name?: string): FoundIdentity | null {
  const { data } = useCachedLoad(`identity:${phoneNumber ?? ''}`, async () => {
    const answer = phoneNumber ? await lookupIdentityByPhone(phoneNumber, name) : null;
    return { phoneNumber, identity: answer?.data?.found ? answer.data : null };
  });
  return data?.phoneNumber === phoneNumber ? (data?.identity ?? null) : null;
}
