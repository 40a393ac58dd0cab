import { callingCodeFromPhoneNumber } from '@/i18n/countries';
import { getBusinessById } from '@/services/accounts/businesses';

// From where a business searches the network.

export async function getBusinessPlace(businessId: string): Promise<{ latitude: number; longitude: number }> {
  const business = await getBusinessById(businessId);
  return { latitude: business?.latitude ?? 0, longitude: business?.longitude ?? 0 };
}

export const getBusinessCallingCode = async (businessId: string): Promise<string | null> =>
  callingCodeFromPhoneNumber((await getBusinessById(businessId))?.phone_number);
