import type { ReactNode } from 'react';
import { ActivityIndicator, ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useTranslation } from '@/i18n/I18nProvider';
import { BottomBar } from '@/ui/BottomBar';
import { OutlineButton } from '@/ui/buttons';
import { EmptyList } from '@/ui/EmptyList';
import { AText } from '@/ui/text';
import { PaperTheme, useAube } from '@/ui/theme';
import { colors, spacing } from '@/ui/tokens';
import type { FocusLoad } from './useFocusLoad';

interface PlainPageProps {
  load: FocusLoad;
  /** Whether there is anything to show; without it, what went wrong stands there. */
  hasContent: boolean;
  children: ReactNode;
  /** Stays at the foot of the page. */
  bar?: ReactNode;
  /** Sheets: light like the page. */
  overlay?: ReactNode;
}

/** A page about what people can do for each other: without a header, and light in every theme. */
export function PlainPage({ load, hasContent, children, bar, overlay }: PlainPageProps) {
  const { bottom } = useSafeAreaInsets();
  return (
    <PlainFrame overlay={overlay}>
      {load.loading ? (
        <Spinner />
      ) : (
        <ScrollView contentContainerStyle={[styles.content, !bar && { paddingBottom: bottom + spacing.lg }]}>
          {hasContent ? children : <NotLoaded load={load} />}
        </ScrollView>
      )}
      {bar && <BottomBar color={colors.background}>{bar}</BottomBar>}
    </PlainFrame>
  );
}

/** What such a page stands on. */
export function PlainFrame({ children, overlay }: Pick<PlainPageProps, 'children' | 'overlay'>) {
  const { top } = useSafeAreaInsets();
  return (
    <PaperTheme>
      <View style={[styles.page, { paddingTop: top }]}>{children}</View>
      {overlay}
    </PaperTheme>
  );
}

export const Spinner = () => (
  <ActivityIndicator size="large" color={colors.primary} style={{ flex: 1, padding: spacing.xl }} />
);

/** An endless spinner would hide that nothing will come. */
function NotLoaded({ load }: { load: FocusLoad }) {
  const { t } = useTranslation();
  return (
    <View style={{ gap: spacing.lg }}>
      <EmptyList>{load.failure ?? t('common.error')}</EmptyList>
      <OutlineButton label={t('common.retry')} onPress={load.reload} />
    </View>
  );
}

export const PageTitle = ({ children }: { children: string }) => (
  <AText w={700} accessibilityRole="header" size="headline" style={{ flexShrink: 1 }}>
    {children}
  </AText>
);

/** What something is called, and at its right what belongs to it; under it, where the phone is too narrow. */
export const PageRow = ({ children }: { children: ReactNode }) => <View style={styles.row}>{children}</View>;

export const PlainCard = ({ children }: { children: ReactNode }) => (
  <View style={styles.card}>{children}</View>
);

export function MutedText({ children }: { children: string }) {
  const { palette } = useAube();
  return (
    <AText size="body" style={{ flexShrink: 1, color: palette.muted }}>
      {children}
    </AText>
  );
}

/** What a state is called and how it is coloured. */
export type Badge<Key extends string = string> = [label: Key, color: keyof typeof colors];

interface StatusBadgeProps {
  label?: string;
  color?: Badge[1];
  /** On plain grey: what it says is no state. */
  isPlain?: boolean;
}

/** What the app doesn't know yet leaves an empty badge. */
export function StatusBadge({ label = '', color = 'textMuted', isPlain }: StatusBadgeProps) {
  return (
    <View style={{ flexDirection: 'row' }}>
      <View style={[styles.badge, { backgroundColor: isPlain ? colors.border : `${colors[color]}26` }]}>
        <AText w={600} size="caption" style={{ color: colors[color] }}>
          {label}
        </AText>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.background },
  content: { padding: spacing.lg, gap: spacing.md },
  row: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: spacing.sm,
  },
  card: {
    padding: spacing.md,
    gap: spacing.sm,
    borderRadius: 16,
    borderWidth: 1,
    borderColor: colors.border,
    backgroundColor: colors.card,
  },
  badge: {
    borderRadius: 10,
    paddingHorizontal: 10,
    paddingVertical: 4,
    minHeight: 25,
  },
});
