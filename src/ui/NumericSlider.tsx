import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { AText } from './text';
import { useAube } from './theme';
import { useSidewaysDrag } from './useSidewaysDrag';

interface NumericSliderProps {
  /** What a screen reader calls it. */
  name: string;
  value: number;
  onChange: (value: number) => void;
  min: number;
  max: number;
  step?: number;
  suffix?: string;
  formatValue?: (value: number) => string;
}

const HANDLE = 26;

/** The nearest multiple of the step. */
export const snapToStep = (value: number, step: number): number => Math.round(value / step) * step;

/** A number between two bounds, under the finger that taps or moves sideways. */
export function NumericSlider({ name, value, onChange, min, max, step = 1, ...look }: NumericSliderProps) {
  const { palette } = useAube();
  const area = useRef<View>(null);
  const left = useRef(0);
  const [width, setWidth] = useState(0);
  const way = width - HANDLE;
  const label = look.formatValue?.(value) ?? `${value}${look.suffix ?? ''}`;

  const measureTrack = () =>
    area.current?.measureInWindow((x, _y, measured) => {
      left.current = x;
      setWidth(measured);
    });

  const follow = (pageX: number) => {
    const fraction = way > 0 ? (pageX - left.current - HANDLE / 2) / way : 0;
    onChange(snapToStep(min + clamp(fraction) * (max - min), step));
  };
  const { handlers, hasTapped } = useSidewaysDrag({ onMove: (_way, pageX) => follow(pageX) });

  // A value that another scale has left behind may lie far beyond the track.
  const x = clamp((value - min) / (max - min)) * way;
  return (
    <View style={styles.slider}>
      <AText w={700} style={styles.label}>
        {label}
      </AText>
      <View
        ref={area}
        accessible
        accessibilityRole="adjustable"
        aria-label={name}
        accessibilityValue={{ text: label }}
        accessibilityActions={[{ name: 'increment' }, { name: 'decrement' }]}
        onAccessibilityAction={({ nativeEvent }) => {
          const moved = value + (nativeEvent.actionName === 'increment' ? step : -step);
          onChange(Math.min(max, Math.max(min, moved)));
        }}
        onLayout={measureTrack}
        {...handlers}
        style={styles.area}
      >
        <View
          testID="tapped"
          onStartShouldSetResponder={() => true}
          onResponderRelease={(event) => hasTapped(event) && follow(event.nativeEvent.pageX)}
          style={StyleSheet.absoluteFill}
        />
        <View style={[styles.bar, { width: '100%', backgroundColor: palette.hairline }]} />
        {width > 0 && (
          <>
            <View style={[styles.bar, { width: x + HANDLE / 2, backgroundColor: palette.brand }]} />
            <View style={[styles.handle, { left: x, backgroundColor: palette.brand }]} />
          </>
        )}
      </View>
    </View>
  );
}

const clamp = (fraction: number): number => Math.min(1, Math.max(0, fraction));

const styles = StyleSheet.create({
  slider: { marginVertical: 6 },
  label: { textAlign: 'center' },
  area: { height: 44, justifyContent: 'center' },
  bar: { position: 'absolute', left: 0, height: 6, borderRadius: 3, pointerEvents: 'none' },
  handle: {
    position: 'absolute',
    width: HANDLE,
    height: HANDLE,
    borderRadius: HANDLE / 2,
    borderWidth: 3,
    borderColor: '#FFFFFF',
    pointerEvents: 'none',
  },
});
