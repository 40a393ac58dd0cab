/*
 * Draws one row of an order's timeline: a round mark and a line at the left, the label and its
 * detail at the right. The look depends on whether the stage is reached and on its kind, where
 * cancelled goes before paid in part.
 */
import { StyleSheet, View } from 'react-native';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { type OrderTimelineStage, stageDate } from './timeline';

/** One stage with its mark, and the line down to the next one. */
export function TimelineStage({ stage, isLast }: { stage: OrderTimelineStage; isLast: boolean }) {
  const { palette } = useAube();
  const { label, timestamp, partial, subLabel, cancelled } = stage;
  // A cancelled stage is reached even without a time: a refund that is still due has none and
  // would otherwise look like a step to come.
  const isReached = Boolean(timestamp) || cancelled;
  const color = cancelled ? palette.red.accent : partial ? palette.amber.accent : palette.brand;
  const textColor = !isReached ? palette.muted : cancelled || partial ? color : palette.muted;
  // The detail falls from `subLabel` to the date to the waiting text. It takes `||` and not `??`,
  // since `stageDate` gives an empty string when there is no time.
  return (
    <View style={styles.stage}>
      <View style={styles.side}>
        {isReached ? (
          <View style={[styles.mark, { backgroundColor: color }]}>
            <Icon d={cancelled ? icons.close : icons.check} color={palette.white} size={15} stroke={2.8} />
          </View>
        ) : (
          <View style={[styles.mark, { borderWidth: 2, borderColor: palette.border2 }]} />
        )}
        {!isLast && <View style={[styles.line, { backgroundColor: isReached ? color : palette.hairline }]} />}
      </View>
      <View style={[styles.texts, !isLast && styles.beforeNext]}>
        <AText w={600} size="item" style={{ color: isReached ? palette.ink : palette.muted }}>
          {label}
        </AText>
        <AText size="detail" style={{ color: textColor }}>
          {subLabel || stageDate(timestamp) || 'En attente'}
        </AText>
      </View>
    </View>
  );
}

/**
 * The side column is as high as the texts, so the padding of `beforeNext` also lengthens the line
 * down to the next mark.
 */
const styles = StyleSheet.create({
  stage: { flexDirection: 'row', gap: 14 },
  side: { width: 26, alignItems: 'center' },
  mark: { width: 26, height: 26, borderRadius: 13, alignItems: 'center', justifyContent: 'center' },
  line: { flex: 1, width: 3, marginVertical: 3, borderRadius: 2 },
  texts: { flex: 1, gap: 3, paddingTop: 2 },
  beforeNext: { paddingBottom: 20 },
});
