import { Animated, StyleSheet, View } from 'react-native';
import { Glyph, type GlyphName } from './glyph';
import { thereAndBack, useLoop } from './motion';

/** Stands beside the name of a certified business. It pulses in every theme. */
export function CertificationBadge({ size = 20, icon = 'flash' }: { size?: number; icon?: GlyphName }) {
  const glow = useLoop(true, 2800, thereAndBack);
  const opacity = glow.interpolate({ inputRange: [0, 1], outputRange: [0.6, 1] });
  const halo = (scale: number, backgroundColor: string) => (
    <Animated.View style={[styles.halo, disc(scale * size), { backgroundColor, opacity }]} />
  );
  return (
    <View style={[styles.area, { width: 2.1 * size, height: 2.1 * size }]}>
      {halo(2.1, 'rgba(74, 222, 128, 0.45)')}
      {halo(1.6, 'rgba(74, 222, 128, 0.75)')}
      <View style={[styles.area, styles.badge, disc(size)]}>
        <Glyph name={icon} size={size / 2} color="#FFFFFF" />
      </View>
      <View style={[styles.dot, disc(0.4 * size), { right: 0.55 * size - 2, bottom: 0.55 * size - 2 }]} />
    </View>
  );
}

const disc = (size: number) => ({ width: size, height: size, borderRadius: size / 2 });

const styles = StyleSheet.create({
  area: { alignItems: 'center', justifyContent: 'center' },
  halo: { position: 'absolute' },
  badge: { backgroundColor: '#0F6E56', borderWidth: 2, borderColor: 'rgba(255, 255, 255, 0.95)' },
  dot: { position: 'absolute', backgroundColor: '#D85A30', borderWidth: 1.5, borderColor: '#0F6E56' },
});
