import { useRoute } from '@react-navigation/native';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { IconBadge } from '@/ui/badges';
import { icons } from '@/ui/icons';
import { AubeScreen } from '@/ui/screen';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { AubePageTitle } from './AubePageTitle';
import { tabLabels } from './AubeTabBar';
import { AubeTabHeader } from './AubeTabHeader';

/** Stands in for a main tab that is not built yet, which the tab bar leads away from. */
export function ComingSoonTab() {
  const { t } = useTranslation();
  const { name } = useRoute();
  const label = tabLabels[name];
  return (
    <AubeScreen>
      <AubeTabHeader />
      <AubePageTitle title={label ? t(label) : name} screen={name} />
      <ComingSoon />
    </AubeScreen>
  );
}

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
