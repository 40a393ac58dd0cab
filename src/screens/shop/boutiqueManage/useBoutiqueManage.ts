import { useState } from 'react';
import { useTranslation } from '@/i18n/I18nProvider';
import { useParams } from '@/navigation/useNavigation';
import { findPosition } from '@/platform/position';
import {
  getBusinessById,
  setMobileAvailability,
  setMobileModeEnabled,
  updateBusinessProfile,
  updateMobilePosition,
} from '@/services/accounts/businesses';
import { getArticleCategories } from '@/services/catalogue/articleCategories';
import { getArticlesByBusiness } from '@/services/catalogue/articles';
import { startPush } from '@/sync/startPush';
import { useRecords } from '@/ui/useRecords';
import { useSubmission } from '@/ui/useSubmission';
import type { SocialLink } from '../socialLinks';

export function useBoutiqueManage() {
  const { businessId, userId } = useParams<'BoutiqueManage'>();
  const { t } = useTranslation();
  const [selectedId, setSelectedId] = useState<string | null>(null);
  const mobile = useSubmission();
  const { data, reload } = useRecords(`boutiqueManage:${businessId}`, async () => {
    const [business, articles, categories] = await Promise.all([
      getBusinessById(businessId),
      getArticlesByBusiness(businessId),
      getArticleCategories(businessId),
    ]);
    return { business, articles, categories };
  });

  const business = data?.business;

  /** Only where the phone really is, never a point that maps begin with. */
  const storePosition = async (mayBeRefused: boolean): Promise<void> => {
    const fix = await findPosition();
    if (fix.outcome === 'found') {
      await updateMobilePosition(businessId, fix.point.latitude, fix.point.longitude);
    } else if (fix.outcome === 'missing' || !mayBeRefused) {
      throw new Error(t('boutiqueManage.positionMissing'));
    }
  };

  /** One of the mobile controls at a time. */
  const change = (work: () => Promise<void>) =>
    mobile.submit(async () => {
      try {
        await work();
      } finally {
        await reload();
      }
    });

  return {
    business,
    articles: data?.articles ?? [],
    categoryCount: data?.categories.length ?? 0,
    reload,
    selected: data?.articles.find(({ id }) => id === selectedId) ?? null,
    select: setSelectedId,
    mobileBusy: mobile.busy,
    mobileError: mobile.error,
    toggleMobileMode: () =>
      change(async () => {
        const turnsOn = !business?.mobile_mode_enabled;
        if (turnsOn) await storePosition(true);
        await setMobileModeEnabled(businessId, turnsOn);
      }),
    toggleAvailability: () => change(() => setMobileAvailability(businessId, !business?.mobile_availability)),
    refreshPosition: () => change(() => storePosition(false)),
    saveSocial: async ({ key }: SocialLink, address: string) => {
      await updateBusinessProfile(businessId, userId, { [key]: address.trim() || null });
      startPush();
      await reload();
    },
  };
}

export type BoutiqueManage = ReturnType<typeof useBoutiqueManage>;
