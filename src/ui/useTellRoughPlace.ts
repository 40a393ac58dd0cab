import { useNavigation } from '@react-navigation/native';
import { useTranslation } from '@/i18n/I18nProvider';
import { openPhoneSettings } from '@/platform/phoneSettings';
import { useSorimoConfirm } from './confirm';

/** Says that the phone tells only the area, and leads to where the exact place is allowed. */
export function useTellRoughPlace(): () => Promise<void> {
  const { t } = useTranslation();
  const confirm = useSorimoConfirm();
  const navigation = useNavigation();
  return async () => {
    // The search takes a while, and may end on another screen.
    if (!navigation.isFocused()) return;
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
