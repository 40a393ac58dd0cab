/*
 * Gathers what the business profile shows: the records, the user's permissions and two ways to
 * read again. The cached load reads the local records, and each focus of the screen runs an
 * exchange with the server and then reads them once more. Until the first load is there, the
 * result holds null, an empty list and false.
 */
import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useEffectEvent } from 'react';
import { getBusinessById, getBusinessesForUser, isBusinessOwner } from '@/services/accounts/businesses';
import { exchange } from '@/sync/exchange';
import { useAfterPull } from '@/ui/useAfterPull';
import { useBusinessPermission } from '@/ui/useBusinessPermission';
import { useCachedLoad } from '@/ui/useCachedLoad';

/** A business as the phone holds it, then as the server has it, with what the user may do there. */
export function useBusinessProfile(businessId: string, userId: string) {
  const { data, reload: readAgain } = useCachedLoad(`profile:${businessId}`, async () => {
    const [business, businesses, isOwner] = await Promise.all([
      getBusinessById(businessId),
      getBusinessesForUser(userId),
      isBusinessOwner(businessId, userId),
    ]);
    return { business, businesses, isOwner };
  });
  useAfterPull(readAgain);
  // This one is returned whole, the three others only as their allowed flag.
  const mayEdit = useBusinessPermission(businessId, userId, 'PARAMETRES_GERER');
  const mayManageTeam = useBusinessPermission(businessId, userId, 'ACCES_GERER');
  const mayManageShop = useBusinessPermission(businessId, userId, 'BOUTIQUE_GERER');
  const mayRefer = useBusinessPermission(businessId, userId, 'RESEAU_REFERENCER');

  /** After a change: the phone's own copy at once, then what the server makes of it. */
  const reload = async () => {
    await readAgain();
    await exchange(businessId, userId);
    await readAgain();
  };

  // As an effect event it uses the latest readAgain without being a dependency. The focus effect
  // therefore runs again only for another business or user, and not after each render.
  const askServer = useEffectEvent(async () => {
    await exchange(businessId, userId);
    await readAgain();
  });
  useFocusEffect(
    useCallback(() => {
      void askServer();
    }, [businessId, userId]),
  );

  return {
    business: data?.business ?? null,
    businesses: data?.businesses ?? [],
    isOwner: data?.isOwner ?? false,
    mayEdit,
    mayManageTeam: mayManageTeam.allowed,
    mayManageShop: mayManageShop.allowed,
    mayRefer: mayRefer.allowed,
    readAgain,
    reload,
  };
}

export type BusinessProfileState = ReturnType<typeof useBusinessProfile>;
