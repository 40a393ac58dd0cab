import { StyleSheet, View } from 'react-native';
import { besideLabel } from '@/ui/notices';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { textSize } from '@/ui/tokens';

interface SumRowProps {
  label: string;
  value: string;
  strong?: boolean;
  tone?: 'red' | 'green';
}

/** One label and its value in a summary. */
export function SumRow({ label, value, strong = false, tone }: SumRowProps) {
  const { palette } = useAube();
  const color = tone === 'red' ? palette.red.accent : tone === 'green' ? palette.brand : palette.ink;
  const layout = besideLabel(value);
  return (
    <View style={[styles.row, layout.row]}>
      <AText size="body" style={[styles.label, { color: palette.muted }]}>
        {label}
      </AText>
      <AText w={strong ? 700 : 500} size={strong ? 'lead' : 'body'} style={[layout.value, { color }]}>
        {value}
      </AText>
    </View>
  );
}

/** The thin line over a total. */
export function SumLine() {
  const { palette } = useAube();
  return <View style={[styles.line, { backgroundColor: palette.hairline }]} />;
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'baseline', columnGap: 12, paddingVertical: 7 },
  label: { flexShrink: 1, lineHeight: textSize.body * 1.35 },
  line: { height: 1, marginVertical: 6 },
});
