import { Children, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Icon } from './icon';
import { icons } from './icons';
import { Press } from './press';
import { GlassCard } from './screen';
import { AText } from './text';
import { useAube } from './theme';

/** A card whose rows are parted by thin lines; for lists so short that they are drawn whole. */
export function ListCard({ children, mt }: { children: ReactNode; mt?: number }) {
  const { palette } = useAube();
  return (
    <GlassCard pad={[4, 16]} mt={mt}>
      {Children.toArray(children).map((row, index) => (
        <View key={index} style={index > 0 && { borderTopWidth: 1, borderTopColor: palette.hairline }}>
          {row}
        </View>
      ))}
    </GlassCard>
  );
}

interface ListRowProps {
  /** An icon badge, an avatar, a photo. */
  picture?: ReactNode;
  title: string;
  subtitle?: string | null;
  /** At the right: an amount, a tag, or null for nothing. When absent, an arrow says that the row leads on. */
  end?: ReactNode;
  selected?: boolean;
  disabled?: boolean;
  onPress: () => void;
}

/** One thing to press in a `ListCard`. */
export function ListRow({ picture, title, subtitle, end, selected, disabled, onPress }: ListRowProps) {
  const { palette } = useAube();
  return (
    <Press
      label={subtitle ? `${title}, ${subtitle}` : title}
      selected={selected}
      disabled={disabled}
      onPress={onPress}
      style={styles.row}
    >
      {picture}
      <View style={{ flex: 1, gap: 2 }}>
        <AText w={600} numberOfLines={2} style={{ fontSize: 17 }}>
          {title}
        </AText>
        {subtitle ? <AText style={{ fontSize: 14, color: palette.muted }}>{subtitle}</AText> : null}
      </View>
      {end === undefined && <Icon d={icons.forward} color={palette.muted} size={18} stroke={2} />}
      {end && <View>{end}</View>}
    </Press>
  );
}

const styles = StyleSheet.create({
  row: { minHeight: 62, paddingVertical: 8, flexDirection: 'row', alignItems: 'center', gap: 14 },
});
