import { LinearGradient } from 'expo-linear-gradient';
import { StyleSheet, View } from 'react-native';
import { useAube } from './theme';

interface DiagonalFillProps {
  colors: readonly [string, string, ...string[]];
  locations?: readonly [number, number, ...number[]];
  /** What themes without gradients draw instead. */
  flat: string;
}

/** Fills its parent from the top left to the bottom right; the parent clips it. */
export function DiagonalFill({ colors, locations, flat }: DiagonalFillProps) {
  const { palette } = useAube();
  if (!palette.gradients) {
    return <View style={[StyleSheet.absoluteFill, { backgroundColor: flat, pointerEvents: 'none' }]} />;
  }
  return (
    <LinearGradient
      colors={colors}
      locations={locations}
      start={{ x: 0, y: 0 }}
      end={{ x: 1, y: 1 }}
      style={[StyleSheet.absoluteFill, { pointerEvents: 'none' }]}
    />
  );
}
