import { callingCodeFromPhoneNumber } from '@/i18n/countries';
import type { GeoPoint } from '@/platform/mapTypes';
import { findPosition } from '@/platform/position';
import { getBusinessById } from '@/services/accounts/businesses';

// From where a business searches the network.

/** Its own place; until it has said where that is, the phone's. */
export async function getBusinessPlace(businessId: string): Promise<GeoPoint> {
  const { latitude = null, longitude = null } = (await getBusinessById(businessId)) ?? {};
  if (latitude !== null && longitude !== null) return { latitude, longitude };
  const fix = await findPosition();
  return fix.outcome === 'found' ? fix.point : { latitude: 0, longitude: 0 };
}

export const getBusinessCallingCode = async (businessId: string): Promise<string | null> =>
  callingCodeFromPhoneNumber((await getBusinessById(businessId))?.phone_number);
