import { Pressable, StyleSheet } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { isStrayTap } from './strayTap';

/** Darkens the screen under a menu or a sheet, which a press on it closes. */
export function Veil({ color, onPress }: { color: string; onPress: () => void }) {
  const { t } = useTranslation();
  const label = t('common.back');
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      onPress={(event) => {
        if (!isStrayTap(label, event)) onPress();
      }}
      style={[StyleSheet.absoluteFill, { backgroundColor: color }]}
    />
  );
}
