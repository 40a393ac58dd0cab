import { useTranslation } from '@/i18n/I18nProvider';
import { openPhoneSettings } from '@/platform/phoneSettings';
import { useSorimoConfirm } from './confirm';

/** Says that the phone tells only the area, and leads to where the exact place is allowed. */
export function useTellRoughPlace(): () => Promise<void> {
  const { t } = useTranslation();
  const confirm = useSorimoConfirm();
  return async () => {
    const wantsSettings = await confirm({
      icon: 'location-outline',
      title: t('roughPlace.title'),
      message: t('roughPlace.message'),
      confirmLabel: t('businessProfile.openSettings'),
      cancelLabel: t('common.cancel'),
    });
    if (wantsSettings) openPhoneSettings();
  };
}
