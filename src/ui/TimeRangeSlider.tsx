/*
 * Lets the user set a start and an end by dragging two handles along a track. The caller owns both
 * times: a drag becomes a position, the position becomes minutes rounded to a step, and `onChange`
 * gets the whole range, which comes back as new props. The track must be measured before the
 * handles appear. Limits are applied in `moveStart` and `moveEnd`, so drags and screen reader
 * actions obey the same rules.
 */
import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { AText } from './text';
import { useAube } from './theme';
import { useSidewaysDrag } from './useSidewaysDrag';

interface TimeRangeSliderProps {
  /** Minutes after midnight. */
  startMinutes: number;
  endMinutes: number;
  /**
   * Called while the finger is still moving, with both times, of which one is unchanged.
   */
  onChange: (start: number, end: number) => void;
  minMinutes?: number;
  maxMinutes?: number;
}

/**
 * In minutes. Also the shortest range the handles can be brought to, and the size of one screen
 * reader action.
 */
const STEP = 15;
/**
 * The drawn diameter. A handle's left edge can travel the track's width less this, so that it
 * stays inside at both ends.
 */
const HANDLE = 22;
/** The finger reaches further than the drawn handle, but never past the middle between the two. */
const TOUCH = 44;

/** A start and an end time of day, in steps of a quarter of an hour. */
export function TimeRangeSlider({
  startMinutes,
  endMinutes,
  onChange,
  minMinutes = 0,
  maxMinutes = 1440,
}: TimeRangeSliderProps) {
  const { palette } = useAube();
  const { t } = useTranslation();
  // The length of that travel, 0 until the layout is known. Drawing waits for a positive value,
  // which also keeps `minutesAt` from dividing by 0.
  const [way, setWay] = useState(0);
  const span = maxMinutes - minMinutes;
  // Gives a handle's left edge, not its centre. For a full day and a way of 288, 600 minutes lie
  // at 600 / 1440 * 288 = 120.
  const xOf = (minutes: number) => ((minutes - minMinutes) / span) * way;
  // The inverse of `xOf`, held to the track and rounded: with the same way, 130 stands for 650
  // minutes and gives 645.
  const minutesAt = (x: number) => roundToStep(minMinutes + clamp(x / way, 0, 1) * span);

  // The start stays at least one step before the end: with an end at 900, a drag to 1000 gives
  // 885. The outer `Math.max` has the last word, so it never falls below `minMinutes`.
  const moveStart = (minutes: number) =>
    onChange(Math.max(minMinutes, Math.min(minutes, endMinutes - STEP)), endMinutes);
  const moveEnd = (minutes: number) =>
    onChange(startMinutes, Math.min(maxMinutes, Math.max(minutes, startMinutes + STEP)));

  // Towards each other the handles take at most half the gap between them, so their touch areas
  // meet but do not overlap. At 30 points apart each reaches 15 inwards and still 22 outwards.
  const reach = Math.min(TOUCH, xOf(endMinutes) - xOf(startMinutes)) / 2;
  const handle = { xOf, minutesAt };
  return (
    <View>
      <View style={styles.labels}>
        <Time minutes={startMinutes} />
        <AText w={600} size="lead" style={{ color: palette.brand }}>
          →
        </AText>
        <Time minutes={endMinutes} />
      </View>
      <View
        testID="track"
        style={styles.track}
        onLayout={({ nativeEvent }) => setWay(nativeEvent.layout.width - HANDLE)}
      >
        {way > 0 && (
          <>
            <View style={[styles.bar, { left: HANDLE / 2, width: way, backgroundColor: palette.hairline }]} />
            <View
              style={[
                styles.bar,
                {
                  left: xOf(startMinutes) + HANDLE / 2,
                  width: Math.max(0, xOf(endMinutes) - xOf(startMinutes)),
                  backgroundColor: palette.brand,
                },
              ]}
            />
            <Handle
              {...handle}
              label={t('timeRange.start')}
              minutes={startMinutes}
              onMove={moveStart}
              reach={[TOUCH / 2, reach]}
            />
            <Handle
              {...handle}
              label={t('timeRange.end')}
              minutes={endMinutes}
              onMove={moveEnd}
              reach={[reach, TOUCH / 2]}
            />
          </>
        )}
      </View>
    </View>
  );
}

const clamp = (value: number, min: number, max: number): number => Math.min(max, Math.max(min, value));
/**
 * Steps count from midnight, not from `minMinutes`.
 */
const roundToStep = (minutes: number): number => Math.round(minutes / STEP) * STEP;

/**
 * 485 becomes "08:05", and 1440 becomes "24:00" rather than "00:00".
 */
const timeText = (minutes: number): string =>
  [Math.floor(minutes / 60), minutes % 60].map((part) => String(part).padStart(2, '0')).join(':');

function Time({ minutes }: { minutes: number }) {
  return (
    <AText w={600} size="lead">
      {timeText(minutes)}
    </AText>
  );
}

interface HandleProps {
  label: string;
  minutes: number;
  xOf: (minutes: number) => number;
  minutesAt: (x: number) => number;
  /**
   * May be given a time beyond the limits; the parent corrects it.
   */
  onMove: (minutes: number) => void;
  /** How far from its centre a finger still takes it, to the left and to the right. */
  reach: readonly [number, number];
}

function Handle({ label, minutes, xOf, minutesAt, onMove, reach: [before, after] }: HandleProps) {
  const { palette } = useAube();
  // Where the handle stood when the drag began. A ref suffices, as nothing drawn depends on it.
  const grabbed = useRef(0);
  const x = xOf(minutes);
  const { handlers } = useSidewaysDrag({
    onStart: () => {
      grabbed.current = x;
    },
    // `way` is added to the starting position, not to the current `x`: the handle moves along
    // during the drag, and the distance would otherwise count twice.
    onMove: (way) => onMove(minutesAt(grabbed.current + way)),
  });
  // The touch area begins `before` to the left of the handle's centre, and the drawn handle is
  // shifted back inside it, so it sits at `x` whatever the reach. With `x` 120 and `before` 15,
  // the area starts at 116 and the handle 4 further on.
  return (
    <View
      accessible
      accessibilityRole="adjustable"
      aria-label={label}
      accessibilityValue={{ text: timeText(minutes) }}
      accessibilityActions={[{ name: 'increment' }, { name: 'decrement' }]}
      onAccessibilityAction={({ nativeEvent }) =>
        onMove(minutes + (nativeEvent.actionName === 'increment' ? STEP : -STEP))
      }
      {...handlers}
      style={[styles.touch, { left: x + HANDLE / 2 - before, width: before + after }]}
    >
      <View style={[styles.handle, { left: before - HANDLE / 2, backgroundColor: palette.brand }]} />
    </View>
  );
}

const styles = StyleSheet.create({
  labels: { flexDirection: 'row', justifyContent: 'center', alignItems: 'center', gap: 12 },
  track: { height: TOUCH, justifyContent: 'center' },
  bar: { position: 'absolute', height: 6, borderRadius: 3 },
  touch: { position: 'absolute', height: TOUCH },
  handle: {
    position: 'absolute',
    top: (TOUCH - HANDLE) / 2,
    width: HANDLE,
    height: HANDLE,
    borderRadius: HANDLE / 2,
    borderWidth: 2,
    borderColor: '#FFFFFF',
    // Drawn over its neighbour, it would take that one's touches.
    pointerEvents: 'none',
  },
});
