import { callingCodeFromPhoneNumber } from '@/i18n/countries';
import { useTranslation } from '@/i18n/I18nProvider';
import { getBusinessById } from '@/services/accounts/businesses';
import { useProgressiveNetworkSearch } from './useProgressiveNetworkSearch';

/** A business's search for others that sell what it needs: from where it stands, itself left out. */
export function useSupplierSearch(businessId: string) {
  const { t } = useTranslation();
  return useProgressiveNetworkSearch({
    getPosition: async () => {
      const business = await getBusinessById(businessId);
      return { latitude: business?.latitude ?? 0, longitude: business?.longitude ?? 0 };
    },
    getCallingCode: async () => callingCodeFromPhoneNumber((await getBusinessById(businessId))?.phone_number),
    excludeBusinessId: businessId,
    defaultErrorMessage: t('reappro.searchError'),
  });
}
