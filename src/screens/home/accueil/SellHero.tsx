/*
 * Draws the large sell button: a coloured panel with a cart badge, two texts and an arrow, all
 * inside one Press. When the palette allows animations, a light sweeps over it, the badge floats
 * and three sparks glow; otherwise the sweep and sparks are not mounted and the badge's loop is
 * told not to run. The sparks come from a table built once when the module loads, and each Spark
 * turns its entry into a loop and a style.
 */
import { Animated, StyleSheet, View } from 'react-native';
import { LightSweep } from '@/ui/buttons';
import { DiagonalFill } from '@/ui/gradient';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { thereAndBack, thereAndBackAfter, useLoop } from '@/ui/motion';
import { Press } from '@/ui/press';
import { shadowStyle } from '@/ui/shadow';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { textSize } from '@/ui/tokens';

interface SellHeroProps {
  title: string;
  subtitle: string;
  onPress: () => void;
  disabled: boolean;
}

/** The button that the whole app is about. */
export function SellHero({ title, subtitle, onPress, disabled }: SellHeroProps) {
  const { palette } = useAube();
  return (
    <Press
      label={title}
      onPress={onPress}
      disabled={disabled}
      style={[
        styles.panel,
        { backgroundColor: palette.hero.colors[0] },
        shadowStyle(palette, palette.shadowHero),
        disabled && { opacity: 0.5 },
      ]}
    >
      <View style={styles.surface}>
        <DiagonalFill {...palette.hero} flat={palette.hero.colors[0]} />
        {palette.animations && (
          <>
            <LightSweep />
            {sparks.map((spark, index) => (
              <Spark key={index} {...spark} />
            ))}
          </>
        )}
        <CartBadge />
        <View style={{ flex: 1 }}>
          <AText w={600} numberOfLines={1} adjustsFontSizeToFit style={styles.title}>
            {title}
          </AText>
          <AText numberOfLines={2} style={styles.subtitle}>
            {subtitle}
          </AText>
        </View>
        <Icon d={icons.forward} color="#FFFFFF" size={26} stroke={2.4} />
      </View>
    </Press>
  );
}

function CartBadge() {
  const { palette } = useAube();
  // The hook is called in either case, as hooks must be, and takes the switch as an argument. Its
  // value from 0 to 1 becomes a lift of 0 to 3 points: 0.5 gives -1.5.
  const risen = useLoop(palette.animations, 3600, thereAndBack);
  return (
    <Animated.View
      style={[
        styles.badge,
        { transform: [{ translateY: risen.interpolate({ inputRange: [0, 1], outputRange: [0, -3] }) }] },
      ]}
    >
      <DiagonalFill colors={['#FF8A5B', '#D85A30']} flat="#D85A30" />
      <Icon d={icons.cart} color="#FFFFFF" size={30} stroke={2} />
    </Animated.View>
  );
}

/**
 * The time of one way, up or down; a glow takes two of them.
 */
const SPARK_MOVE = 1200;

/**
 * The duration must cover the wait and both ways, or the curve would be cut short: a wait of 600
 * gives 600 + 2 × 1200 = 3000.
 */
const spark = (wait: number, size: number, right: number, top: number, color: string, glow: string) => ({
  duration: wait + 2 * SPARK_MOVE,
  curve: thereAndBackAfter(wait, SPARK_MOVE),
  size,
  place: { right, top },
  color,
  glow,
});

/**
 * Different waits give cycles of 2400, 3000 and 3500, so the sparks drift out of step. Places
 * count from the right and top edges of the surface, which clips what leaves its height of 104.
 */
const sparks = [
  spark(0, 10, 62, 16, '#FFE29A', '#FFD36A'),
  spark(600, 7, 34, 60, '#FFE29A', '#FFD36A'),
  spark(1100, 6, 96, 74, '#FFFFFF', '#FFFFFF'),
];

function Spark({ duration, curve, size, place, color, glow }: (typeof sparks)[number]) {
  const { palette } = useAube();
  // Always on, since SellHero mounts sparks only when animations are allowed. A spark of size 10
  // swells from 7 to 11 points while its opacity goes from 0.2 to 1.
  const lit = useLoop(true, duration, curve);
  return (
    <Animated.View
      style={[
        styles.spark,
        place,
        { width: size, height: size, borderRadius: size / 2, backgroundColor: color },
        shadowStyle(palette, { color: glow, opacity: 0.9, radius: size * 1.6, y: 0 }),
        {
          opacity: lit.interpolate({ inputRange: [0, 1], outputRange: [0.2, 1] }),
          transform: [{ scale: lit.interpolate({ inputRange: [0, 1], outputRange: [0.7, 1.1] }) }],
        },
      ]}
    />
  );
}

/**
 * The panel carries the shadow and the surface inside does the clipping: on iOS, `overflow:
 * 'hidden'` on the same view would cut the shadow off. Both need the same radius.
 */
const styles = StyleSheet.create({
  panel: { height: 104, borderRadius: 30, marginHorizontal: 20, marginTop: 14 },
  surface: {
    flex: 1,
    borderRadius: 30,
    overflow: 'hidden',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 16,
  },
  badge: {
    width: 58,
    height: 58,
    borderRadius: 29,
    overflow: 'hidden',
    alignItems: 'center',
    justifyContent: 'center',
  },
  title: { fontSize: textSize.headline, lineHeight: 34, color: '#FFFFFF' },
  subtitle: { fontSize: textSize.detail, color: 'rgba(255, 255, 255, .92)' },
  spark: { position: 'absolute', pointerEvents: 'none' },
});
