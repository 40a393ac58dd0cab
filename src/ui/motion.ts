import { NavigationContext } from '@react-navigation/native';
import { useContext, useEffect, useState, useSyncExternalStore } from 'react';
import { Animated, Easing, Platform } from 'react-native';
import { useAube } from './theme';

/** Phones move things on their own side, without work on the JavaScript thread; browsers can't. */
export const useNativeDriver = Platform.OS !== 'web';

export const easeInOut = Easing.inOut(Easing.ease);
export const easeOut = Easing.out(Easing.ease);

/** There and back again within one round. */
export const thereAndBack = (t: number): number => easeInOut(t < 0.5 ? t * 2 : 2 - t * 2);

/** Waits, then moves there and back, within one round of `wait + 2 * move`. */
export const thereAndBackAfter = (wait: number, move: number) => (t: number) => {
  const moves = Math.max(0, t * (wait + 2 * move) - wait) / move;
  return easeInOut(moves <= 1 ? moves : 2 - moves);
};

/**
 * A value that follows `curve` round after round while `running` on the screen in front, and rests at 0
 * otherwise. Pauses belong into the curve: the phone repeats a single animation by itself.
 */
export function useLoop(running: boolean, duration: number, curve: (t: number) => number): Animated.Value {
  const [value] = useState(() => new Animated.Value(0));
  const moving = useInFront() && running;
  useEffect(() => {
    if (!moving) return;
    const loop = Animated.loop(
      Animated.timing(value, { toValue: 1, duration, easing: curve, useNativeDriver, isInteraction: false }),
    );
    loop.start();
    return () => {
      loop.stop();
      value.setValue(0);
    };
  }, [moving, value, duration, curve]);
  return value;
}

/** Where a panel stands while it comes and goes: at 0 when shown, else `away` points off. */
export function useSlide(shown: boolean, away: number): Animated.Value {
  const { palette } = useAube();
  const [offset] = useState(() => new Animated.Value(away));
  useEffect(() => {
    const slide = Animated.timing(offset, {
      toValue: shown ? 0 : away,
      duration: palette.animations ? 220 : 0,
      useNativeDriver,
    });
    slide.start();
    return () => slide.stop();
  }, [shown, away, offset, palette.animations]);
  return offset;
}

/** False while another screen covers this one: it stays mounted, but nobody sees it move. */
export function useInFront(): boolean {
  const navigation = useContext(NavigationContext);
  const subscribe = (changed: () => void) => {
    const stops = [navigation?.addListener('focus', changed), navigation?.addListener('blur', changed)];
    return () => {
      for (const stop of stops) stop?.();
    };
  };
  return useSyncExternalStore(subscribe, () => navigation?.isFocused() ?? true);
}
