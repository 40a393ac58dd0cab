import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { IconBadge } from '@/ui/badges';
import { icons } from '@/ui/icons';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';

/** What the middle of a screen says that is not built yet. */
export function ComingSoon() {
  const { palette } = useAube();
  const { t } = useTranslation();
  return (
    <View style={styles.middle}>
      <IconBadge d={icons.clock} tone="amber" size={72} />
      <AText w={600} size="lead" style={{ color: palette.ink2 }}>
        {t('nav.comingSoon')}
      </AText>
    </View>
  );
}

const styles = StyleSheet.create({
  // The middle lies a little above the centre, where the eye looks for it.
  middle: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 18, paddingBottom: 120 },
});
