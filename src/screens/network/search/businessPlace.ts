import { callingCodeFromPhoneNumber } from '@/i18n/countries';
import type { GeoPoint } from '@/platform/mapTypes';
import { findPosition } from '@/platform/position';
import { getBusinessById } from '@/services/accounts/businesses';

// From where a business searches the network.

/** When the phone last couldn't tell where it is. To wait for it anew at each search would make all of them slow. */
let lostAt = Number.NEGATIVE_INFINITY;
const LOST_MS = 120_000;

/** Its own place; until it has said where that is, the phone's. */
export async function getBusinessPlace(businessId: string): Promise<GeoPoint> {
  const { latitude = null, longitude = null } = (await getBusinessById(businessId)) ?? {};
  if (latitude !== null && longitude !== null) return { latitude, longitude };
  const fix = performance.now() - lostAt > LOST_MS ? await findPosition() : null;
  if (fix?.outcome === 'found') return fix.point;
  if (fix?.outcome === 'missing') lostAt = performance.now();
  return { latitude: 0, longitude: 0 };
}

export const getBusinessCallingCode = async (businessId: string): Promise<string | null> =>
  callingCodeFromPhoneNumber((await getBusinessById(businessId))?.phone_number);
