/*
 * Draws a small fixed street pattern as SVG and lays a pin icon over it. No real position enters
 * the drawing; located changes only the pin's colour.
 */
import { View } from 'react-native';
import Svg, { Path, Rect } from 'react-native-svg';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { useAube } from '@/ui/theme';

/**
 * Equal to the viewBox side of 56, so one drawing unit is one layout unit; the pin's offset and
 * size are set apart from it.
 */
const SIZE = 56;

/** A drawn piece of map: streets, and a pin that is pale until the place is known. */
export function MapTile({ located }: { located: boolean }) {
  const { palette } = useAube();
  return (
    <View style={{ width: SIZE, height: SIZE, borderRadius: 16, overflow: 'hidden' }}>
      <Svg width={SIZE} height={SIZE} viewBox="0 0 56 56">
        <Rect width={56} height={56} fill={palette.brandSoft} />
        <Path
          d="M-4 18 60 8M-4 44 60 34M14-4 22 60M40-4 48 60"
          stroke={palette.border2}
          strokeWidth={4}
          fill="none"
        />
      </Svg>
      <View style={{ position: 'absolute', left: 14, top: 12 }}>
        <Icon d={icons.pin} color={located ? palette.brand : palette.muted} size={28} stroke={2.4} />
      </View>
    </View>
  );
}
