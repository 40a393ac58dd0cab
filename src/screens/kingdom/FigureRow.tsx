/*
 * Draws a label with an optional caption on the left and a bold value on the right, as a single
 * element for screen readers.
 */
import { StyleSheet, View } from 'react-native';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';

interface FigureRowProps {
  label: string;
  /** Ready to read. */
  value: string;
  caption?: string;
  /**
   * Colours the value only; without it the value takes the theme's ink.
   */
  color?: string;
}

/** One line of a `ListCard` that only tells something. */
export function FigureRow({ label, value, caption, color }: FigureRowProps) {
  const { palette } = useAube();
  return (
    <View accessible style={styles.row}>
      <View style={styles.texts}>
        <AText size="body">{label}</AText>
        {caption && (
          <AText size="caption" style={{ color: palette.muted }}>
            {caption}
          </AText>
        )}
      </View>
      <AText w={700} size="item" style={[styles.value, { color: color ?? palette.ink }]}>
        {value}
      </AText>
    </View>
  );
}

/**
 * The texts take the width that is left, and the value wraps at 55% of the row, so a long value
 * can't push the label out.
 */
const styles = StyleSheet.create({
  row: { minHeight: 52, paddingVertical: 10, flexDirection: 'row', alignItems: 'center', gap: 12 },
  texts: { flex: 1, gap: 2 },
  value: { maxWidth: '55%', textAlign: 'right' },
});
