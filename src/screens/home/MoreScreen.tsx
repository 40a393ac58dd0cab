/*
 * Lists the ways to further screens as cards of entries, one card for each section.
 * `shownSections` decides from the session what is listed, and this code only draws the result.
 * Titles, labels and descriptions arrive as translation keys and become text here, so the list
 * itself does not depend on the language. A press on an entry opens its route.
 */
import { ScrollView, StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { AubePageTitle } from '@/navigation/AubePageTitle';
import { TAB_BAR_ROOM } from '@/navigation/AubeTabBar';
import { AubeTabHeader } from '@/navigation/AubeTabHeader';
import { useNavigation } from '@/navigation/useNavigation';
import { useSession } from '@/services/session';
import { IconBadge } from '@/ui/badges';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { Press } from '@/ui/press';
import { AubeScreen, GlassCard } from '@/ui/screen';
import { AText, SectionLabel } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { type MoreEntry, shownSections } from './moreEntries';

/** The last tab: the way to every screen that has no tab of its own. */
export function MoreScreen() {
  const { palette } = useAube();
  const { t } = useTranslation();
  // The whole session goes to `shownSections`, while the screens opened get only the two ids.
  const session = useSession();
  const { businessId, userId } = session;
  const navigation = useNavigation();
  // All routes are opened with the same parameters, so a screen added to the entries has to manage
  // with these two. The line is drawn above an entry unless it is the first: three entries have
  // two lines, and a single one has none. Bottom padding lets the last card scroll clear of the
  // tab bar.
  return (
    <AubeScreen>
      <ScrollView contentContainerStyle={{ paddingBottom: TAB_BAR_ROOM }}>
        <AubeTabHeader />
        <AubePageTitle title={t('more.title')} screen="More" />
        {shownSections(session).map(({ title, entries }) => (
          <View key={title} style={{ marginTop: 6 }}>
            <SectionLabel>{t(title)}</SectionLabel>
            <GlassCard pad={[4, 16]} mt={6}>
              {entries.map((entry, index) => (
                <View
                  key={entry.route}
                  style={index > 0 && { borderTopWidth: 1, borderTopColor: palette.hairline }}
                >
                  <Entry
                    entry={entry}
                    onPress={() => navigation.navigate(entry.route, { businessId, userId })}
                  />
                </View>
              ))}
            </GlassCard>
          </View>
        ))}
      </ScrollView>
    </AubeScreen>
  );
}

/**
 * The translated label is used twice, as the name of the pressable row and as its visible text, so
 * the two stay the same.
 */
function Entry({ entry, onPress }: { entry: MoreEntry; onPress: () => void }) {
  const { palette } = useAube();
  const { t } = useTranslation();
  const { icon, tone, label, description } = entry;
  // A minimum and not a fixed height, so a long description can still make the row grow.
  return (
    <Press label={t(label)} onPress={onPress} style={[styles.entry, { minHeight: description ? 78 : 64 }]}>
      <IconBadge d={icon} tone={tone} size={42} />
      <View style={{ flex: 1 }}>
        <AText w={600} style={{ fontSize: 17 }}>
          {t(label)}
        </AText>
        {description && (
          <AText style={{ fontSize: 13, lineHeight: 18, color: palette.muted }}>{t(description)}</AText>
        )}
      </View>
      <Icon d={icons.forward} color={palette.muted} size={18} stroke={2} />
    </Press>
  );
}

/**
 * The height is left out here because it depends on the entry.
 */
const styles = StyleSheet.create({
  entry: { flexDirection: 'row', alignItems: 'center', gap: 14, paddingVertical: 8 },
});
