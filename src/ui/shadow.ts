import type { ViewStyle } from 'react-native';
import type { AubePalette, ShadowSpec } from './palettes';

/** A palette's shadow for the platform; themes without shadows get an empty style. */
export function shadowStyle(palette: AubePalette, { color, opacity, radius, y }: ShadowSpec): ViewStyle {
  if (!palette.shadows) return {};
  return {
    shadowColor: color,
    shadowOpacity: opacity,
    shadowRadius: radius / 2,
    shadowOffset: { width: 0, height: y },
    elevation: Math.max(2, Math.round(radius / 3)),
  };
}
