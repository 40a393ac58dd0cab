import { callingCodeFromPhoneNumber } from '@/i18n/countries';
import { useTranslation } from '@/i18n/I18nProvider';
import { findPosition } from '@/platform/position';
import type { ReseauIdentity } from '@/services/accounts/reseauIdentity';
import { getUserById } from '@/services/accounts/users';
import { getBusinessCallingCode, getBusinessPlace } from '../search/businessPlace';
import { filterMultiNeedResult, sortMultiNeedResult } from '../search/candidates';
import { useProgressiveNetworkSearch } from '../search/useProgressiveNetworkSearch';
import { useResultFilters } from '../search/useResultFilters';

export type NeedSearch = ReturnType<typeof useNeedSearch>;

/** Looks for who can meet a need: around the phone for a person, around its own place for a business. */
export function useNeedSearch(identity: ReseauIdentity | null) {
  const { t } = useTranslation();
  const businessId = identity && !identity.isPersonal ? identity.id : null;

  const findPhone = async () => {
    const fix = await findPosition();
    if (fix.outcome === 'found') return fix.point;
    const isRefused = fix.outcome === 'refused';
    throw new Error(t(isRefused ? 'businessProfile.locationPermissionDenied' : 'reseau.searchError'));
  };
  const getPersonalCode = async () =>
    identity && callingCodeFromPhoneNumber((await getUserById(identity.id))?.phone_number);

  const search = useProgressiveNetworkSearch({
    getPosition: () => (businessId ? getBusinessPlace(businessId) : findPhone()),
    getCallingCode: () => (businessId ? getBusinessCallingCode(businessId) : getPersonalCode()),
    defaultErrorMessage: t('reseau.searchError'),
  });
  const results = useResultFilters();
  const { filters, order } = results;
  const needs = search.rawResult
    ? sortMultiNeedResult(filterMultiNeedResult(search.rawResult, filters), order).results
    : [];
  return { search, results, needs };
}
