import type { ReactNode } from 'react';
import { View } from 'react-native';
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

/** A label and its amount on one line; `big` for totals. */
export function AmountRow({
  label,
  value,
  color,
  big = false,
}: {
  label: string;
  /** Ready to read: a formatted amount, a date, a few words. */
  value: string;
  color?: string;
  big?: boolean;
}) {
  const { palette } = useAube();
  const weight = big ? 700 : 500;
  const look = { fontSize: big ? 19 : 16, color: color ?? palette.ink };
  // An amount always stays whole; words may take several lines, but leave the label its room.
  const hasWords = /\p{L}{2}/u.test(value);
  return (
    <View
      style={{
        flexDirection: 'row',
        alignItems: 'baseline',
        justifyContent: 'space-between',
        gap: 12,
        paddingVertical: 5,
      }}
    >
      <AText w={weight} style={[look, hasWords ? { maxWidth: '50%' } : { flexShrink: 1 }]}>
        {label}
      </AText>
      <AText w={weight} style={[look, hasWords && { flexShrink: 1, textAlign: 'right' }]}>
        {value}
      </AText>
    </View>
  );
}
