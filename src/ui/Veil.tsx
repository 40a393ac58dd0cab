import { useState } from 'react';
import { Pressable, StyleSheet } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';

const DOUBLE_TAP_MS = 300;

/** Darkens the screen under a menu or a sheet, which a press on it closes. */
export function Veil({ color, onPress }: { color: string; onPress: () => void }) {
  const { t } = useTranslation();
  const [openedAt] = useState(Date.now);
  // The second tap of whoever opened it with two lands here.
  const close = () => {
    if (Date.now() - openedAt > DOUBLE_TAP_MS) onPress();
  };
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={t('common.back')}
      onPress={close}
      style={[StyleSheet.absoluteFill, { backgroundColor: color }]}
    />
  );
}
