import { useState } from 'react';
import { Animated, Image, View } from 'react-native';
import Svg, { Path } from 'react-native-svg';
import { initialOf } from '@/services/initial';
import { DiagonalFill } from './gradient';
import { Icon } from './icon';
import { thereAndBack, useLoop } from './motion';
import { shadowStyle } from './shadow';
import { AText } from './text';
import { useAube } from './theme';
import { pictureGround, type SwatchTone, swatch } from './tokens';

/** An icon on a coloured tile. */
export function IconBadge({ d, tone = 'green', size = 46 }: { d: string; tone?: SwatchTone; size?: number }) {
  const { palette } = useAube();
  const [, dark] = swatch[tone];
  return (
    <View
      style={[
        {
          width: size,
          height: size,
          borderRadius: size * 0.34,
          overflow: 'hidden',
          alignItems: 'center',
          justifyContent: 'center',
          backgroundColor: dark,
        },
        shadowStyle(palette, { color: '#14231E', opacity: 0.14, radius: 12, y: 5 }),
      ]}
    >
      <DiagonalFill colors={swatch[tone]} flat={dark} />
      <Icon d={d} color="#FFFFFF" size={Math.round(size * 0.52)} stroke={2.1} />
    </View>
  );
}

const avatarColors = [
  ['#FFD3B8', '#E58A5E'],
  ['#BDEBD6', '#2BB58F'],
  ['#D9E4FF', '#7C9BE0'],
] as const;

interface AvatarProps {
  name?: string | null;
  /** A photo that can't be shown gives way to the letter. */
  photoUri?: string | null;
  index?: number;
  /** Behind the letter, instead of the colours by index. */
  color?: string;
  size?: number;
}

/** The photo or the letter of a business or person. Neighbours in a list get consecutive indexes, so their colours differ. */
export function Avatar({ name, photoUri, index = 0, color, size = 46 }: AvatarProps) {
  const [failed, setFailed] = useState<string | null>(null);
  if (photoUri && photoUri !== failed) {
    return (
      <Image
        source={{ uri: photoUri }}
        onError={() => setFailed(photoUri)}
        style={{ width: size, height: size, borderRadius: size / 2, backgroundColor: pictureGround }}
      />
    );
  }
  const colors = color ? ([color, color] as const) : avatarColors[Math.abs(index) % avatarColors.length]!;
  return (
    <View
      style={{
        width: size,
        height: size,
        borderRadius: size / 2,
        overflow: 'hidden',
        alignItems: 'center',
        justifyContent: 'center',
      }}
    >
      <DiagonalFill colors={colors} flat={colors[1]} />
      <AText w={600} allowFontScaling={false} style={{ fontSize: Math.round(size * 0.41), color: '#FFFFFF' }}>
        {name && !name.trim() ? '' : initialOf(name)}
      </AText>
    </View>
  );
}

/** A small star that twinkles. */
export function Sparkle({ size = 16, color }: { size?: number; color?: string }) {
  const { palette } = useAube();
  const glow = useLoop(palette.animations, 2400, thereAndBack);
  const between = (from: number, to: number) =>
    glow.interpolate({ inputRange: [0, 1], outputRange: [from, to] });
  const turn = glow.interpolate({ inputRange: [0, 1], outputRange: ['0deg', '12deg'] });
  return (
    <Animated.View
      style={{
        width: size,
        height: size,
        opacity: between(0.45, 1),
        transform: [{ scale: between(0.8, 1.15) }, { rotate: turn }],
        pointerEvents: 'none',
      }}
    >
      <Svg width={size} height={size} viewBox="0 0 24 24">
        <Path d="M12 2 L14 9 L21 11 L14 13 L12 20 L10 13 L3 11 L10 9 Z" fill={color ?? palette.amber.bd} />
      </Svg>
    </Animated.View>
  );
}
