import type { ReactNode } from 'react';
import { type TextStyle, View, type ViewStyle } from 'react-native';
import { AText } from './text';
import { useAube } from './theme';

/** A message under a form: "red" for errors, "amber" for warnings, "green" for what went well. */
export function Notice({
  tone = 'red',
  children,
}: {
  tone?: 'red' | 'amber' | 'green';
  children: ReactNode;
}) {
  const { palette } = useAube();
  const signal = tone === 'red' || tone === 'amber' ? palette[tone] : null;
  return (
    <View
      accessibilityRole="alert"
      accessibilityLiveRegion="polite"
      style={{
        // Over a `BottomBar`, whose soft edge is for what scrolls.
        zIndex: 1,
        marginTop: 12,
        marginHorizontal: 20,
        borderRadius: 22,
        paddingVertical: 14,
        paddingHorizontal: 18,
        backgroundColor: signal?.bg2 ?? palette.brandSoft,
      }}
    >
      <AText w={600} size="message" style={{ lineHeight: 20, color: signal?.accent ?? palette.brand }}>
        {children}
      </AText>
    </View>
  );
}

const LONGEST_AMOUNT = 18;

/** An amount stays whole beside its label. Words and dates that find no room there go below it. */
export function besideLabel(value: string): { row: ViewStyle; value: TextStyle } {
  const isAmount = value.length <= LONGEST_AMOUNT;
  return {
    row: { flexWrap: isAmount ? 'nowrap' : 'wrap' },
    value: { flexShrink: isAmount ? 0 : 1, marginLeft: 'auto', textAlign: 'right' },
  };
}

/** A label and its amount on one line; `big` for totals. */
export function AmountRow({
  label,
  value,
  color,
  big = false,
}: {
  label: string;
  /** Ready to read: a formatted amount or a date. */
  value: string;
  color?: string;
  big?: boolean;
}) {
  const { palette } = useAube();
  const weight = big ? 700 : 500;
  const look = { fontSize: big ? 19 : 16, color: color ?? palette.ink };
  const layout = besideLabel(value);
  return (
    <View
      style={[
        { flexDirection: 'row', alignItems: 'baseline', columnGap: 12, paddingVertical: 5 },
        layout.row,
      ]}
    >
      <AText w={weight} style={[look, { flexShrink: 1 }]}>
        {label}
      </AText>
      <AText w={weight} style={[look, layout.value]}>
        {value}
      </AText>
    </View>
  );
}
