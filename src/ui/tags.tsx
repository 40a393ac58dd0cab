import type { ReactNode } from 'react';
import { ScrollView, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { DiagonalFill } from './gradient';
import type { AubePalette } from './palettes';
import { Press } from './press';
import { nightEdge, surfaceStyle } from './shadow';
import { AText } from './text';
import { useAube } from './theme';

export type TagTone = 'green' | 'orange' | 'blue' | 'amber' | 'red' | 'grey';

const tagColors = (palette: AubePalette): Record<TagTone, { bg: string; tx: string }> => ({
  green: { bg: palette.brandSoft, tx: palette.brand },
  orange: palette.orange,
  blue: palette.blue,
  amber: { bg: palette.amber.bg, tx: palette.amber.accent },
  red: { bg: palette.red.bg, tx: palette.red.accent },
  grey: { bg: palette.hairline, tx: palette.muted },
});

export interface TagProps {
  label: string;
  tone?: TagTone;
  style?: StyleProp<ViewStyle>;
}

/** A small label; it can't be pressed. */
export function Tag({ label, tone = 'green', style }: TagProps) {
  const { palette } = useAube();
  const { bg, tx } = tagColors(palette)[tone];
  return (
    <View style={[styles.tag, { backgroundColor: bg }, style]}>
      <AText w={600} size="caption" style={{ color: tx }}>
        {label}
      </AText>
    </View>
  );
}

interface ChoiceProps {
  label: string;
  selected?: boolean;
  onPress?: () => void;
}

/** While it is not selected, for what has a colour of its own everywhere, such as debts. */
interface Tint {
  bg: string;
  accent: string;
}

interface PillProps extends ChoiceProps {
  tint?: Tint;
  /** For a few that share one line: the size of their letters, whatever the phone's is. */
  letters?: number;
  onLongPress?: () => void;
}

/** One choice of a form. */
export function Pill({ label, selected = false, tint, letters, onPress, onLongPress }: PillProps) {
  const { palette } = useAube();
  return (
    <Press
      label={label}
      selected={selected}
      onPress={onPress}
      onLongPress={onLongPress}
      style={[
        styles.pill,
        { backgroundColor: selected ? PILL_GREEN : (tint?.bg ?? palette.glassStrong) },
        surfaceStyle(palette, { color: '#14231E', opacity: 0.08, radius: 8, y: 2 }),
        nightEdge(palette),
        selected && styles.filled,
        letters !== undefined && styles.oneOfRow,
      ]}
    >
      {selected && <DiagonalFill colors={[PILL_GREEN, '#1FB38A']} flat={PILL_GREEN} />}
      <AText
        w={600}
        numberOfLines={2}
        size="body"
        allowFontScaling={letters === undefined}
        style={[
          { color: selected ? '#FFFFFF' : (tint?.accent ?? palette.ink) },
          letters !== undefined && { fontSize: letters },
        ]}
      >
        {label}
      </AText>
    </Press>
  );
}

const PILL_GREEN = '#0B5C47';

interface FilterChipProps extends ChoiceProps {
  tint?: Tint;
}

/** One filter above a list. */
export function FilterChip({ label, selected = false, tint, onPress }: FilterChipProps) {
  const { palette } = useAube();
  return (
    <Press
      label={label}
      selected={selected}
      onPress={onPress}
      hitSlop={{ top: 2, bottom: 2 }}
      style={[
        styles.chip,
        { backgroundColor: selected ? palette.ink : (tint?.bg ?? palette.glassStrong) },
        surfaceStyle(palette, { color: '#14231E', opacity: 0.06, radius: 8, y: 2 }),
        selected && styles.filled,
      ]}
    >
      <AText
        w={selected ? 600 : 500}
        size="message"
        style={{ color: selected ? palette.bg : (tint?.accent ?? palette.ink) }}
      >
        {label}
      </AText>
    </Press>
  );
}

/** The filter chips above a list; those without room are reached by a swipe. Several rows stand closer together. */
export const FilterRow = ({
  children,
  isOneOfSeveral,
}: {
  children: ReactNode;
  isOneOfSeveral?: boolean;
}) => (
  <ScrollView
    horizontal
    showsHorizontalScrollIndicator={false}
    keyboardShouldPersistTaps="handled"
    contentContainerStyle={[styles.filters, isOneOfSeveral && styles.close]}
  >
    {children}
  </ScrollView>
);

const styles = StyleSheet.create({
  // A long name takes another line, not the room beside it.
  tag: {
    maxWidth: '100%',
    alignSelf: 'flex-start',
    borderRadius: 10,
    paddingHorizontal: 10,
    paddingVertical: 4,
  },
  pill: {
    // A long name stays within the form.
    maxWidth: '100%',
    minHeight: 44,
    borderRadius: 22,
    paddingHorizontal: 18,
    paddingVertical: 8,
    overflow: 'hidden',
    alignItems: 'center',
    justifyContent: 'center',
  },
  oneOfRow: { flexGrow: 1, paddingHorizontal: 5 },
  chip: {
    minHeight: 40,
    borderRadius: 20,
    paddingHorizontal: 16,
    alignItems: 'center',
    justifyContent: 'center',
  },
  filters: { paddingHorizontal: 20, paddingTop: 12, paddingBottom: 8, gap: 8 },
  close: { paddingTop: 6, paddingBottom: 3 },
  filled: { borderColor: 'transparent' },
});
