import { ScrollView, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { AubePageTitle } from '@/navigation/AubePageTitle';
import { useTabBarRoom } from '@/navigation/AubeTabBar';
import { AubeTabHeader } from '@/navigation/AubeTabHeader';
import { useNavigation } from '@/navigation/useNavigation';
import { useSession } from '@/services/accounts/session';
import { IconBadge } from '@/ui/badges';
import { ListCard } from '@/ui/ListCard';
import { ListRow } from '@/ui/ListRow';
import { AubeScreen } from '@/ui/screen';
import { SectionLabel } from '@/ui/text';
import { shownSections } from './moreEntries';

/** The last tab: the way to every screen that has no tab of its own. */
export function MoreScreen() {
  const { t } = useTranslation();
  const session = useSession();
  const { businessId, userId } = session;
  const navigation = useNavigation();
  return (
    <AubeScreen>
      <ScrollView contentContainerStyle={{ paddingBottom: useTabBarRoom() }}>
        <AubeTabHeader />
        <AubePageTitle title={t('more.title')} screen="More" />
        {shownSections(session).map(({ title, entries }) => (
          <View key={title} style={{ marginTop: 6 }}>
            <SectionLabel>{t(title)}</SectionLabel>
            <ListCard mt={6}>
              {entries.map(({ route, icon, tone, label, description }) => (
                <ListRow
                  key={route}
                  wraps
                  picture={<IconBadge d={icon} tone={tone} size={42} />}
                  title={t(label)}
                  subtitle={description && t(description)}
                  onPress={() =>
                    route === 'AdviceCenter'
                      ? navigation.navigate(route, { businessId, userId })
                      : navigation.navigate(route)
                  }
                />
              ))}
            </ListCard>
          </View>
        ))}
      </ScrollView>
    </AubeScreen>
  );
}
