import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { Icon } from '@/ui/icon';
import { Press } from '@/ui/press';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';

interface StatusPillProps {
  icon: string;
  label: string;
  tone: 'green' | 'amber' | 'grey';
  onPress?: () => void;
  busy?: boolean;
}

/** One thing that is true of an article; some can be switched by a press. */
export function StatusPill({ icon, label, tone, onPress, busy = false }: StatusPillProps) {
  const { palette } = useAube();
  const { bg, tx } = {
    green: { bg: palette.brandSoft, tx: palette.brand },
    amber: { bg: palette.amber.bg2, tx: palette.amber.accent },
    grey: { bg: palette.hairline, tx: palette.muted },
  }[tone];
  const content = (
    <>
      {busy ? <ActivityIndicator size={16} color={tx} /> : <Icon d={icon} color={tx} size={16} stroke={2} />}
      <AText w={600} size="caption" style={{ color: tx, flexShrink: 1 }}>
        {label}
      </AText>
    </>
  );
  const look = [styles.pill, { backgroundColor: bg }];
  if (!onPress) return <View style={look}>{content}</View>;
  return (
    <Press label={label} onPress={onPress} disabled={busy} aria-busy={busy} hitSlop={4} style={look}>
      {content}
    </Press>
  );
}

const styles = StyleSheet.create({
  pill: {
    minHeight: 36,
    borderRadius: 18,
    paddingHorizontal: 11,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
  },
});
