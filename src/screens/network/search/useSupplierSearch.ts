import { useTranslation } from '@/i18n/I18nProvider';
import { getBusinessCallingCode, getBusinessPlace } from './businessPlace';
import { useProgressiveNetworkSearch } from './useProgressiveNetworkSearch';

/** A business's search for others that sell what it needs: from where it stands, itself left out. */
export function useSupplierSearch(businessId: string) {
  const { t } = useTranslation();
  return useProgressiveNetworkSearch({
    getPosition: () => getBusinessPlace(businessId),
    getCallingCode: () => getBusinessCallingCode(businessId),
    excludeBusinessId: businessId,
    defaultErrorMessage: t('reappro.searchError'),
  });
}
