import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { AText, wholeWord } from '@/ui/text';
import { useAube } from '@/ui/theme';
import type { textSize } from '@/ui/tokens';

interface FigureProps {
  label: string;
  /** Ready to read. */
  value: string;
  color?: string;
  size: keyof typeof textSize;
  style?: StyleProp<ViewStyle>;
}

/** One of several figures side by side, each over its label. */
export function Figure({ label, value, color, size, style }: FigureProps) {
  const { palette } = useAube();
  return (
    <View accessible style={[styles.figure, style]}>
      <AText
        w={700}
        size={size}
        numberOfLines={1}
        adjustsFontSizeToFit
        style={[styles.centred, { color: color ?? palette.ink }]}
      >
        {value}
      </AText>
      <AText size="caption" {...wholeWord(label)} style={[styles.centred, { color: palette.muted }]}>
        {label}
      </AText>
    </View>
  );
}

const styles = StyleSheet.create({
  figure: { flex: 1 },
  centred: { textAlign: 'center' },
});
