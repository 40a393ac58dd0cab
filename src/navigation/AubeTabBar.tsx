import type { BottomTabBarProps, BottomTabNavigationOptions } from '@react-navigation/bottom-tabs';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useTranslation } from '@/i18n/I18nProvider';
import type { TextKey } from '@/i18n/texts';
import { PageEnd } from '@/ui/BottomBar';
import { DiagonalFill } from '@/ui/gradient';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { Press } from '@/ui/press';
import { usePhoneButtons } from '@/ui/screen';
import { nightEdge, shadowStyle, surfaceStyle } from '@/ui/shadow';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { textSize } from '@/ui/tokens';

const HEIGHT = 68;

/** How far the bar stands from the foot of the screen. */
function useBarEnd(): number {
  const { bottom } = useSafeAreaInsets();
  const buttons = usePhoneButtons();
  return buttons ? buttons + 8 : 16 + Math.min(bottom, 12);
}

/** What a tab screen leaves free at its end, so that its last line can be scrolled clear of the bar. */
export const useTabBarRoom = (): number => useBarEnd() + HEIGHT + 16;

const tabLabels: Record<string, TextKey> = {
  Accueil: 'nav.accueil',
  Messagerie: 'nav.messages',
  Dashboard: 'nav.dashboard',
  Clients: 'nav.clients',
  More: 'nav.more',
};

const tabIcons: Record<string, string> = {
  Accueil: icons.home,
  Messagerie: icons.message,
  Dashboard: icons.bars,
  Clients: icons.people,
  Rechercher: icons.search,
  Decouverte: icons.pin,
};

/** The floating bar of both tab navigators. */
export function AubeTabBar({ state, navigation, descriptors }: BottomTabBarProps) {
  const { palette } = useAube();
  const { t } = useTranslation();
  return (
    <View style={[styles.frame, { paddingBottom: useBarEnd() }]}>
      <PageEnd />
      <View
        style={[
          styles.bar,
          { backgroundColor: palette.glassStrong },
          surfaceStyle(palette, palette.shadowBar),
          nightEdge(palette),
        ]}
      >
        {state.routes.map((route, index) => {
          const options = descriptors[route.key]?.options ?? {};
          const labelKey = tabLabels[route.name];
          const focused = index === state.index;
          return (
            <Tab
              key={route.key}
              label={labelKey ? t(labelKey) : (options.title ?? route.name)}
              icon={tabIcons[route.name] ?? icons.more}
              focused={focused}
              badge={options.tabBarBadge}
              onPress={() => {
                const event = navigation.emit({
                  type: 'tabPress',
                  target: route.key,
                  canPreventDefault: true,
                });
                if (!focused && !event.defaultPrevented) navigation.navigate(route.name);
              }}
            />
          );
        })}
      </View>
    </View>
  );
}

interface TabProps {
  label: string;
  icon: string;
  focused: boolean;
  /** Any value shows as a dot; the number itself is never written. */
  badge: BottomTabNavigationOptions['tabBarBadge'];
  onPress: () => void;
}

function Tab({ label, icon, focused, badge, onPress }: TabProps) {
  const { palette } = useAube();
  const { t } = useTranslation();
  const hasNews = !focused && Boolean(badge);
  const glow = { color: '#1FB38A', opacity: 0.35, radius: 14, y: 4 };
  return (
    <Press
      label={hasNews ? t('nav.unread', { tab: label }) : label}
      selected={focused}
      onPress={onPress}
      hitSlop={6}
      style={
        focused
          ? [styles.focused, { backgroundColor: palette.brandSoft }, shadowStyle(palette, glow)]
          : styles.tab
      }
    >
      {focused ? (
        <>
          <DiagonalFill colors={[palette.brandSoft, palette.brandSoft2]} flat={palette.brandSoft} />
          <Icon d={icon} color={palette.brand} size={22} stroke={2} />
          <AText w={600} numberOfLines={1} style={[styles.label, { color: palette.brand }]}>
            {label}
          </AText>
        </>
      ) : (
        <>
          <Icon d={icon} color={palette.muted} />
          {hasNews && <View style={[styles.badge, { backgroundColor: palette.red.accent }]} />}
        </>
      )}
    </Press>
  );
}

const styles = StyleSheet.create({
  frame: {
    position: 'absolute',
    left: 0,
    right: 0,
    bottom: 0,
    paddingHorizontal: 16,
    pointerEvents: 'box-none',
  },
  bar: {
    height: HEIGHT,
    borderRadius: HEIGHT / 2,
    paddingHorizontal: 6,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-around',
  },
  tab: { width: 44, height: 44, flexShrink: 1, alignItems: 'center', justifyContent: 'center' },
  focused: {
    height: 52,
    borderRadius: 26,
    paddingHorizontal: 14,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    overflow: 'hidden',
  },
  label: { fontSize: textSize.caption },
  badge: { position: 'absolute', top: 2, right: 2, width: 16, height: 16, borderRadius: 8 },
});
