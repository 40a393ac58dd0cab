/*
 * Draws one row of a step list, a ringed mark beside a label, with the colours taken from its
 * phase. Only a done step has a filled mark with a check in it, and only the current one has a
 * heavier label.
 */
import { StyleSheet, View } from 'react-native';
import { CHARTER_ICONS } from '@/services/offers/charterIcons';
import { Icon } from '@/ui/icon';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';

interface StepRowProps {
  label: string;
  /** "missing" is still to be filled in. */
  phase: 'done' | 'current' | 'next' | 'missing';
  /**
   * Drops the dividing line below the row. The caller sets it, since a row does not know its place
   * in the list.
   */
  last?: boolean;
}

/** One step of a list that is worked through from top to bottom. */
export function StepRow({ label, phase, last = false }: StepRowProps) {
  const { palette } = useAube();
  // A phase added to the props needs an entry here too, or the lookup fails type checking.
  const colors = {
    done: { ring: palette.brand, text: palette.ink },
    current: { ring: palette.amber.accent, text: palette.amber.accent },
    next: { ring: palette.border, text: palette.muted },
    missing: { ring: palette.red.accent, text: palette.red.accent },
  }[phase];
  return (
    <View style={[styles.row, !last && { borderBottomWidth: 1, borderBottomColor: palette.hairline }]}>
      <View
        style={[
          styles.mark,
          { borderColor: colors.ring },
          phase === 'done' && { backgroundColor: palette.brand },
        ]}
      >
        {phase === 'done' && <Icon d={CHARTER_ICONS.check} color={palette.bg} size={14} stroke={3} />}
      </View>
      <AText w={phase === 'current' ? 600 : 400} style={[styles.label, { color: colors.text }]}>
        {label}
      </AText>
    </View>
  );
}

/**
 * A radius of 12, half the side of 24, makes the mark a circle.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingVertical: 12 },
  mark: {
    width: 24,
    height: 24,
    borderRadius: 12,
    borderWidth: 2,
    alignItems: 'center',
    justifyContent: 'center',
  },
  label: { flex: 1 },
});
