import { StyleSheet } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { Sparkle } from '@/ui/badges';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { Press } from '@/ui/press';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';

/** Advice comes one at a time, however much is new. */
export function NewAdvicePill({ onPress }: { onPress: () => void }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const text = t('dashboard.newAdviceSingular', { count: 1 });
  return (
    <Press label={text} onPress={onPress} style={[styles.pill, { backgroundColor: palette.brandSoft }]}>
      <Sparkle size={20} color={palette.brand} />
      <AText w={600} size="body" style={{ flex: 1, color: palette.brand }}>
        {text}
      </AText>
      <Icon d={icons.forward} color={palette.brand} size={18} stroke={2.2} />
    </Press>
  );
}

const styles = StyleSheet.create({
  pill: {
    marginHorizontal: 20,
    marginTop: 14,
    minHeight: 52,
    borderRadius: 26,
    paddingHorizontal: 18,
    paddingVertical: 8,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
  },
});
