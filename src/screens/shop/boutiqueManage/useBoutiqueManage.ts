/*
 * Gathers what is needed to manage one business: its record, articles and number of categories,
 * the selected article, and the actions for mobile mode and social links. The records are read
 * together under one key. The mobile actions go through one submission, so they share a busy state
 * and an error, and they read the records again when they end.
 */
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
import { type Article, getArticleById, getArticlesByBusiness } from '@/services/catalogue/articles';
import { useRecords } from '@/ui/useRecords';
import { useSubmission } from '@/ui/useSubmission';
import { type SocialLink, whatsappLink } from '../socialLinks';

export function useBoutiqueManage() {
  const { businessId, userId } = useParams<'BoutiqueManage'>();
  const { t } = useTranslation();
  const [selectedId, setSelectedId] = useState<string | null>(null);
  /** As it was just saved: a list of thousands takes seconds to be read again. */
  const [saved, setSaved] = useState<Article | null>(null);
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
  // Looked up in the current list each time, so a selected article that is no longer listed
  // becomes null.
  const listed = data?.articles.find(({ id }) => id === selectedId) ?? null;

  /** Only where the phone really is, never a point that maps begin with. */
  const storePosition = async (mayBeRefused: boolean): Promise<void> => {
    // 'missing' throws in either case. With `mayBeRefused`, any other outcome but 'found' is
    // passed over and no position is stored.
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
      // The records are read again after a failure too, since the work may have stopped halfway,
      // for instance with the position stored but the mode not yet switched.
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
    selected: listed && saved?.id === listed.id ? { ...listed, ...saved } : listed,
    select: setSelectedId,
    showSaved: async (articleId: string) => {
      const article = await getArticleById(articleId);
      setSaved(article);
      // Not awaited, so the caller can go on as soon as the article itself is read. The copy is
      // dropped when the list has caught up, unless a later save has put another one in its place.
      reload().then(() => setSaved((latest) => (latest === article ? null : latest)));
    },
    mobileBusy: mobile.busy,
    mobileError: mobile.error,
    toggleMobileMode: () =>
      change(async () => {
        const turnsOn = !business?.mobile_mode_enabled;
        // Goes before the switch: when no position can be found, the throw leaves mobile mode off.
        if (turnsOn) await storePosition(true);
        await setMobileModeEnabled(businessId, turnsOn);
      }),
    toggleAvailability: () => change(() => setMobileAvailability(businessId, !business?.mobile_availability)),
    refreshPosition: () => change(() => storePosition(false)),
    saveSocial: async ({ key }: SocialLink, address: string) => {
      // `key` is also the name of the profile field. An address of blanks is trimmed to nothing
      // and stored as null, which removes the link.
      const link = key === 'whatsappUrl' && business ? whatsappLink(address, business) : address.trim();
      await updateBusinessProfile(businessId, userId, { [key]: link || null });
      await reload();
    },
  };
}

export type BoutiqueManage = ReturnType<typeof useBoutiqueManage>;
