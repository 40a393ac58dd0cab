/*
 * Lets the user pick one of the supported languages from a sheet. A choice closes the sheet,
 * switches the language of the running app and then stores it for the user.
 */
import { View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { type Language, SUPPORTED_LANGUAGES } from '@/i18n/translate';
import { updateUserLanguage } from '@/services/accounts/users';
import { BottomSheet } from '@/ui/BottomSheet';
import { Pill } from '@/ui/tags';
import { AText } from '@/ui/text';

interface LanguageSheetProps {
  visible: boolean;
  userId: string;
  onClose: () => void;
}

export function LanguageSheet({ visible, userId, onClose }: LanguageSheetProps) {
  const { t, language, setLanguage } = useTranslation();
  // Closing and switching don't wait for the write. A failed write is only logged, so the chosen
  // language stays in use for now. Choosing the current language again goes through the same
  // steps.
  const choose = (chosen: Language) => {
    onClose();
    setLanguage(chosen);
    // The app speaks it already; only the next start would not know.
    updateUserLanguage(userId, chosen).catch((error) => console.warn('[settings] language', error));
  };
  return (
    <BottomSheet visible={visible} onClose={onClose}>
      <AText w={700} size="title" accessibilityRole="header">
        {t('settings.v2.chooseLanguage')}
      </AText>
      <View style={{ flexDirection: 'row', flexWrap: 'wrap', gap: 10, marginTop: 18 }}>
        {SUPPORTED_LANGUAGES.map((code) => (
          <Pill
            key={code}
            label={code === 'fr' ? t('settings.languageFrench') : 'English'}
            selected={code === language}
            onPress={() => choose(code)}
          />
        ))}
      </View>
    </BottomSheet>
  );
}
