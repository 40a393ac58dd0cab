import { createContext, type ReactNode, useContext, useId } from 'react';
import { Animated, KeyboardAvoidingView, type StyleProp, View, type ViewStyle } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import Svg, { Defs, RadialGradient, Rect, Stop } from 'react-native-svg';
import { thereAndBackAfter, useLoop } from './motion';
import type { HaloSpec } from './palettes';
import { surfaceStyle } from './shadow';
import { useAube } from './theme';

interface AubeScreenProps {
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
}

const HasBackground = createContext(false);

/** The background that every screen stands on. */
export function AubeScreen({ children, style }: AubeScreenProps) {
  const { palette } = useAube();
  if (useContext(HasBackground)) return <View style={[{ flex: 1 }, style]}>{children}</View>;
  return (
    <View style={[{ flex: 1, overflow: 'hidden', backgroundColor: palette.bg }, style]}>
      {palette.halos.map((spec, index) => (
        <Halo key={index} spec={spec} drift={palette.animations} delay={index * HALO_STEP} />
      ))}
      {children}
    </View>
  );
}

/** One background for a screen and what stands above it, such as the header of its tabs. */
export const SharedBackground = ({ children }: { children: ReactNode }) => (
  <AubeScreen>
    <HasBackground value={true}>{children}</HasBackground>
  </AubeScreen>
);

/**
 * The part of a screen that shrinks when the keyboard opens. A form stands in it with its main button, which stays
 * within reach; a list that is searched stands in it alone.
 */
export const AboveKeyboard = ({ children }: { children: ReactNode }) => (
  <KeyboardAvoidingView behavior="padding" style={{ flex: 1 }}>
    {children}
  </KeyboardAvoidingView>
);

/** The line for gestures takes less of the screen, and may lie under something; Android's three buttons take 48 points. */
const LEAST_FOR_BUTTONS = 36;

/** How much of the foot of the screen the phone's own buttons take, if it has any there: who taps them leaves the app. */
export function usePhoneButtons(): number {
  const { bottom } = useSafeAreaInsets();
  return bottom < LEAST_FOR_BUTTONS ? 0 : bottom;
}

/** What a page leaves free at its end, to scroll clear of the phone's own buttons; over a `BottomBar` it needn't. */
export const useScrollEnd = (): number => useSafeAreaInsets().bottom + 24;

const HALO_STEP = 4000;
const HALO_MOVE = 7000;

/** Few and fixed, so that a re-render restarts nothing. */
const driftCurves = [0, 1, 2].map((index) => thereAndBackAfter(index * HALO_STEP, HALO_MOVE));

function Halo({ spec, drift, delay }: { spec: HaloSpec; drift: boolean; delay: number }) {
  const id = useId();
  const { color, w, h, ...place } = spec;
  const { rgb, alpha } = splitAlpha(color);
  const moved = useLoop(drift, delay + 2 * HALO_MOVE, driftCurves[delay / HALO_STEP]!);
  return (
    <Animated.View
      style={[
        { position: 'absolute', width: w, height: h, pointerEvents: 'none' },
        place,
        {
          transform: [
            { translateX: moved.interpolate({ inputRange: [0, 1], outputRange: [0, 24] }) },
            { translateY: moved.interpolate({ inputRange: [0, 1], outputRange: [0, 18] }) },
          ],
        },
      ]}
    >
      <Svg width={w} height={h}>
        <Defs>
          <RadialGradient id={id} cx="50%" cy="50%" rx="50%" ry="50%">
            <Stop offset="0" stopColor={rgb} stopOpacity={alpha} />
            <Stop offset="1" stopColor={rgb} stopOpacity={0} />
          </RadialGradient>
        </Defs>
        <Rect width={w} height={h} fill={`url(#${id})`} />
      </Svg>
    </Animated.View>
  );
}

/** Gradient stops on Android drop a colour's own transparency: they take it as a number of its own. */
function splitAlpha(rgba: string): { rgb: string; alpha: number } {
  const [red, green, blue, alpha = 1] = (rgba.match(/[\d.]+/g) ?? []).map(Number);
  return { rgb: `rgb(${red}, ${green}, ${blue})`, alpha };
}

interface GlassCardProps {
  children?: ReactNode;
  /** [vertical, horizontal], or [top, right, bottom, left]. */
  pad?: readonly number[];
  /** Distance from what stands above. */
  mt?: number;
  style?: StyleProp<ViewStyle>;
}

export function GlassCard({ children, pad = [14, 16], mt = 14, style }: GlassCardProps) {
  const { palette } = useAube();
  const [top, right, bottom = top, left = right] = pad;
  return (
    <View
      style={[
        {
          marginHorizontal: 20,
          marginTop: mt,
          paddingTop: top,
          paddingRight: right,
          paddingBottom: bottom,
          paddingLeft: left,
          borderRadius: 26,
          backgroundColor: palette.glass,
        },
        surfaceStyle(palette),
        style,
      ]}
    >
      {children}
    </View>
  );
}
