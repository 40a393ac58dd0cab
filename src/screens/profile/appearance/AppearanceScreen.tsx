/*
 * Shows the themes as radio rows and a toggle for following the phone's setting, both acting
 * through apply from the theme context. No choice is stored here: mode and followSystem come back
 * from that context and decide which row is marked and how the toggle stands. Picking a row also
 * ends the following, since it applies its theme with false.
 */
import { LinearGradient } from 'expo-linear-gradient';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { AubeHeader } from '@/ui/header';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import type { ThemeMode } from '@/ui/palettes';
import { Press } from '@/ui/press';
import { AubeScreen, GlassCard, useScrollEnd } from '@/ui/screen';
import { Toggle } from '@/ui/Toggle';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';

/**
 * Each mode is also a translation key under appearance, alone for the name and with Desc for the
 * description. An edge of null takes the palette's border colour, while 'transparent' is a value
 * of its own and draws no visible edge. The plain theme repeats its colour because a gradient
 * needs at least two.
 */
const themes = [
  { mode: 'clair', colors: ['#FFFDF7', '#E9F8F1', '#FFE9D2'], edge: 'transparent' },
  { mode: 'nuit', colors: ['#12211C', '#0D1814'], edge: 'rgba(255, 255, 255, .18)' },
  { mode: 'eco', colors: ['#FFFFFF', '#FFFFFF'], edge: null },
] as const;

/** The choice among the themes, or of the phone's own setting. */
export function AppearanceScreen() {
  const { palette, mode, followSystem, apply } = useAube();
  const { t } = useTranslation();
  // Flips the following and picks the mode to go with it. From 'eco' without following it applies
  // 'clair' with true; from 'nuit' it applies 'nuit' with true.
  const follow = () => {
    // The economy theme would go before the phone's setting: following ends it.
    const begun: ThemeMode = mode === 'eco' ? 'clair' : mode;
    // Switching off keeps the mode now in force, so the look doesn't jump back to an earlier
    // choice.
    apply(followSystem ? mode : begun, !followSystem);
  };
  // The scroll padding comes from a hook called inside the markup. It must run on every render, so
  // that element can't be put behind a condition as it stands.
  return (
    <AubeScreen>
      <AubeHeader title={t('appearance.title')} screen="Appearance" />
      <ScrollView contentContainerStyle={{ paddingBottom: useScrollEnd() }}>
        <AText size="body" style={[styles.intro, { color: palette.muted }]}>
          {t('appearance.intro')}
        </AText>
        <GlassCard pad={[4, 16]}>
          {themes.map((theme, index) => (
            <Press
              key={theme.mode}
              role="radio"
              label={`${t(`appearance.${theme.mode}`)}, ${t(`appearance.${theme.mode}Desc`)}`}
              selected={theme.mode === mode}
              onPress={() => apply(theme.mode, false)}
              style={[styles.row, index > 0 && { borderTopWidth: 1, borderTopColor: palette.hairline }]}
            >
              <LinearGradient
                colors={theme.colors}
                start={{ x: 0, y: 0 }}
                end={{ x: 1, y: 1 }}
                style={[styles.preview, { borderColor: theme.edge ?? palette.border }]}
              />
              <View style={{ flex: 1, gap: 2 }}>
                <AText w={600} size="item">
                  {t(`appearance.${theme.mode}`)}
                </AText>
                <AText size="detail" style={{ color: palette.muted }}>
                  {t(`appearance.${theme.mode}Desc`)}
                </AText>
              </View>
              <Choice selected={theme.mode === mode} />
            </Press>
          ))}
        </GlassCard>
        <GlassCard pad={[4, 16]}>
          <View style={styles.row}>
            <AText w={600} size="item" style={{ flex: 1 }}>
              {t('appearance.follow')}
            </AText>
            <Toggle label={t('appearance.follow')} value={followSystem} onValueChange={follow} />
          </View>
        </GlassCard>
      </ScrollView>
    </AubeScreen>
  );
}

/**
 * Only the drawn mark of a row: the press and the selected state for screen readers belong to the
 * row around it.
 */
function Choice({ selected }: { selected: boolean }) {
  const { palette } = useAube();
  // One colour serves edge and filling, so a selected mark is a full disc; unselected, only the
  // ring is drawn.
  const color = selected ? palette.brand : palette.border2;
  return (
    <View style={[styles.choice, { borderColor: color }, selected && { backgroundColor: color }]}>
      {selected && <Icon d={icons.check} color={palette.bg} size={16} stroke={2.6} />}
    </View>
  );
}

/**
 * The mark's radius of 13 is half its side of 26, which makes it a circle; the two must change
 * together.
 */
const styles = StyleSheet.create({
  intro: { marginHorizontal: 26, marginTop: 16 },
  row: { minHeight: 72, paddingVertical: 10, flexDirection: 'row', alignItems: 'center', gap: 14 },
  preview: { width: 46, height: 46, borderRadius: 14, borderWidth: 1.5 },
  choice: {
    width: 26,
    height: 26,
    borderRadius: 13,
    borderWidth: 2,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
