/*
 * Draws a card that folds its body away behind a title, and the row of label and value used inside
 * such bodies. Whether it is open is held in the card itself, so a parent can neither read nor set
 * it, and several cards open independently of one another. The children are mounted only while the
 * card is open.
 */
import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { IconBadge } from '@/ui/badges';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { Press } from '@/ui/press';
import { GlassCard } from '@/ui/screen';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import type { SwatchTone } from '@/ui/tokens';

interface FoldedCardProps {
  title: string;
  icon: string;
  tone?: SwatchTone;
  children: ReactNode;
}

/** A card that shows only its title until it is opened. */
export function FoldedCard({ title, icon, tone, children }: FoldedCardProps) {
  const { palette } = useAube();
  // Closed on each mount. Folding the card unmounts the children, so state kept inside them is
  // lost.
  const [isOpen, setIsOpen] = useState(false);
  return (
    <GlassCard pad={[8, 16]}>
      <Press label={title} aria-expanded={isOpen} onPress={() => setIsOpen(!isOpen)} style={styles.head}>
        <IconBadge d={icon} tone={tone} size={38} />
        <AText w={600} size="body" style={styles.title}>
          {title}
        </AText>
        <Icon d={isOpen ? icons.up : icons.down} color={palette.muted} size={20} stroke={2.2} />
      </Press>
      {isOpen && <View style={styles.body}>{children}</View>}
    </GlassCard>
  );
}

/** A name at the left, what it is at the right. */
export function Detail({ label, value }: { label: string; value: string }) {
  const { palette } = useAube();
  return (
    <View style={styles.detail}>
      <AText size="message" style={{ color: palette.muted }}>
        {label}
      </AText>
      <AText w={600} size="message" style={styles.value}>
        {value}
      </AText>
    </View>
  );
}

/**
 * `title` takes the free width and so pushes the arrow to the right edge; `value` may shrink, so a
 * long text wraps instead of running out of the row.
 */
const styles = StyleSheet.create({
  head: { minHeight: 54, flexDirection: 'row', alignItems: 'center', gap: 12 },
  title: { flex: 1 },
  body: { paddingTop: 6, paddingBottom: 10 },
  detail: { flexDirection: 'row', justifyContent: 'space-between', gap: 16, paddingVertical: 6 },
  value: { flexShrink: 1, textAlign: 'right' },
});
