import { useRef, useState } from 'react';
import { type GestureResponderEvent, StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { AText } from './text';
import { useAube } from './theme';

interface TimeRangeSliderProps {
  /** Minutes after midnight. */
  startMinutes: number;
  endMinutes: number;
  onChange: (start: number, end: number) => void;
  minMinutes?: number;
  maxMinutes?: number;
}

const STEP = 15;
const HANDLE = 22;
/** The finger reaches further than the drawn handle. */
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
  const [way, setWay] = useState(0);
  const span = maxMinutes - minMinutes;
  const xOf = (minutes: number) => ((minutes - minMinutes) / span) * way;
  const minutesAt = (x: number) => roundToStep(minMinutes + clamp(x / way, 0, 1) * span);

  const moveStart = (minutes: number) =>
    onChange(Math.max(minMinutes, Math.min(minutes, endMinutes - STEP)), endMinutes);
  const moveEnd = (minutes: number) =>
    onChange(startMinutes, Math.min(maxMinutes, Math.max(minutes, startMinutes + STEP)));

  // Where the handles lie on one another, the one that still has room to move must be on top.
  const startOnTop = startMinutes - minMinutes > span / 2;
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
              onTop={startOnTop}
            />
            <Handle {...handle} label={t('timeRange.end')} minutes={endMinutes} onMove={moveEnd} />
          </>
        )}
      </View>
    </View>
  );
}

const clamp = (value: number, min: number, max: number): number => Math.min(max, Math.max(min, value));
const roundToStep = (minutes: number): number => Math.round(minutes / STEP) * STEP;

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
  onMove: (minutes: number) => void;
  onTop?: boolean;
}

function Handle({ label, minutes, xOf, minutesAt, onMove, onTop = false }: HandleProps) {
  const { palette } = useAube();
  const grabbed = useRef({ x: 0, finger: 0 });
  const x = xOf(minutes);

  const grab = ({ nativeEvent }: GestureResponderEvent) => {
    grabbed.current = { x, finger: nativeEvent.pageX };
    // Keeps the list around it from scrolling away under the finger.
    return true;
  };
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
      onStartShouldSetResponder={() => true}
      onResponderTerminationRequest={() => false}
      onResponderGrant={grab}
      onResponderMove={({ nativeEvent }) =>
        onMove(minutesAt(grabbed.current.x + nativeEvent.pageX - grabbed.current.finger))
      }
      style={[styles.touch, { left: x - (TOUCH - HANDLE) / 2, zIndex: onTop ? 1 : 0 }]}
    >
      <View style={[styles.handle, { backgroundColor: palette.brand }]} />
    </View>
  );
}

const styles = StyleSheet.create({
  labels: { flexDirection: 'row', justifyContent: 'center', alignItems: 'center', gap: 12 },
  track: { height: TOUCH, justifyContent: 'center' },
  bar: { position: 'absolute', height: 6, borderRadius: 3 },
  touch: {
    position: 'absolute',
    width: TOUCH,
    height: TOUCH,
    alignItems: 'center',
    justifyContent: 'center',
  },
  handle: { width: HANDLE, height: HANDLE, borderRadius: HANDLE / 2, borderWidth: 2, borderColor: '#FFFFFF' },
});
