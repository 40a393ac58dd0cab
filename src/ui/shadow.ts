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

/** The line around what lies on other surfaces: in the night theme neither its own surface nor its shadow would show. */
export const nightEdge = (palette: AubePalette): ViewStyle =>
  palette.mode === 'nuit' ? { borderWidth: 1, borderColor: palette.border } : {};

/**
 * What sets a card, a chip or a bar off from the background: its shadow or, in themes without shadows, where both
 * are of the same white, a thin line.
 */
export const surfaceStyle = (palette: AubePalette, shadow = palette.shadowSoft): ViewStyle =>
  palette.shadows ? shadowStyle(palette, shadow) : { borderWidth: 1, borderColor: palette.border };
