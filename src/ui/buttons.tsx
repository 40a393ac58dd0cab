import { LinearGradient } from 'expo-linear-gradient';
import { Animated, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { DiagonalFill } from './gradient';
import { Icon } from './icon';
import { easeInOut, useLoop } from './motion';
import { Press } from './press';
import { shadowStyle } from './shadow';
import { AText, wholeWord } from './text';
import { useAube } from './theme';
import { textSize } from './tokens';

interface ButtonProps {
  label: string;
  onPress?: () => void;
  disabled?: boolean;
  style?: StyleProp<ViewStyle>;
}

interface SavingButtonProps extends ButtonProps {
  loading?: boolean;
}

interface AskingButtonProps {
  /** What a press of the grey button does: it shows what is still missing. */
  onMissing?: () => void;
}

/** The one main action of a screen. */
export function HeroButton({
  label,
  onPress,
  onMissing,
  disabled = false,
  loading = false,
  style,
}: SavingButtonProps & AskingButtonProps) {
  const { palette } = useAube();
  return (
    <Press
      label={label}
      aria-busy={loading}
      onPress={disabled ? onMissing : onPress}
      aria-disabled={disabled || loading}
      disabled={(disabled && !onMissing) || loading || undefined}
      style={[
        styles.hero,
        disabled
          ? { backgroundColor: palette.heroOff.bg }
          : [{ backgroundColor: palette.hero.colors[0] }, shadowStyle(palette, palette.shadowHero)],
        style,
      ]}
    >
      {!disabled && <DiagonalFill {...palette.hero} flat={palette.hero.colors[0]} />}
      {!disabled && palette.animations && <LightSweep />}
      <AText
        w={600}
        {...wholeWord(label)}
        style={[styles.heroLabel, { color: disabled ? palette.heroOff.fg : '#FFFFFF' }]}
      >
        {loading && !disabled ? '…' : label}
      </AText>
    </Press>
  );
}

const SWEEP_MOVE = 2000;
const SWEEP_ROUND = SWEEP_MOVE + 1600;
const sweepCurve = (t: number) => easeInOut(Math.min(1, (t * SWEEP_ROUND) / SWEEP_MOVE));

/** A band of light that passes over a large button now and then. */
export function LightSweep() {
  const passed = useLoop(true, SWEEP_ROUND, sweepCurve);
  return (
    <Animated.View
      style={[
        styles.sweep,
        {
          transform: [
            { translateX: passed.interpolate({ inputRange: [0, 1], outputRange: [-80, 460] }) },
            { rotate: '20deg' },
          ],
        },
      ]}
    >
      <LinearGradient
        colors={['rgba(255, 255, 255, 0)', 'rgba(255, 255, 255, .55)', 'rgba(255, 255, 255, 0)']}
        start={{ x: 0, y: 0 }}
        end={{ x: 1, y: 0 }}
        style={StyleSheet.absoluteFill}
      />
    </Animated.View>
  );
}

/** The orange call to action, with room for a second line. */
export function AccentButton({
  label,
  caption,
  onPress,
  disabled = false,
  loading = false,
  style,
}: SavingButtonProps & { caption?: string }) {
  const { palette } = useAube();
  const off = disabled || loading;
  // The night theme's orange is light: white could not be read on it.
  const color = off ? palette.heroOff.fg : palette.inkButton.fg;
  const shadow = { color: palette.orange.tx, opacity: 0.3, radius: 18, y: 8 };
  return (
    <Press
      label={caption ? `${label}, ${caption}` : label}
      aria-busy={loading}
      onPress={onPress}
      disabled={off}
      style={[
        styles.accent,
        off
          ? { backgroundColor: palette.heroOff.bg }
          : [{ backgroundColor: palette.orange.tx }, shadowStyle(palette, shadow)],
        style,
      ]}
    >
      <AText w={700} style={[styles.accentLabel, { color }]}>
        {loading ? '…' : label}
      </AText>
      {caption && !loading ? (
        <AText w={500} style={[styles.caption, { color, opacity: off ? 1 : 0.85 }]}>
          {caption}
        </AText>
      ) : null}
    </Press>
  );
}

export function OutlineButton({
  label,
  onPress,
  onMissing,
  danger = false,
  disabled = false,
  icon,
  style,
}: ButtonProps & AskingButtonProps & { danger?: boolean; icon?: string }) {
  const { palette } = useAube();
  const color = danger ? palette.red.accent : palette.ink;
  return (
    <Press
      label={label}
      onPress={disabled ? onMissing : onPress}
      aria-disabled={disabled}
      disabled={(disabled && !onMissing) || undefined}
      style={[
        styles.outline,
        { backgroundColor: palette.bg, borderColor: palette.border2 },
        disabled && { opacity: 0.5 },
        style,
      ]}
    >
      {icon && <Icon d={icon} color={color} size={20} />}
      <AText w={600} {...wholeWord(label)} style={[styles.outlineLabel, { color }]}>
        {label}
      </AText>
    </Press>
  );
}

export function LinkText({ label, onPress, color }: { label: string; onPress?: () => void; color?: string }) {
  const { palette } = useAube();
  return (
    <Press label={label} role="link" onPress={onPress} hitSlop={12} style={{ alignSelf: 'center' }}>
      <AText w={600} style={[styles.link, { color: color ?? palette.muted }]}>
        {label}
      </AText>
    </Press>
  );
}

const styles = StyleSheet.create({
  hero: {
    minHeight: 64,
    borderRadius: 32,
    overflow: 'hidden',
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 12,
    paddingVertical: 10,
  },
  heroLabel: { fontSize: textSize.heading, textAlign: 'center' },
  // Android draws no skewed views: the band is turned instead, and so long that the button cuts off its ends.
  sweep: { position: 'absolute', left: 2, top: '-50%', bottom: '-50%', width: 56, pointerEvents: 'none' },
  accent: {
    minHeight: 64,
    borderRadius: 28,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 20,
    paddingVertical: 10,
  },
  accentLabel: { fontSize: textSize.item, textAlign: 'center' },
  caption: { fontSize: textSize.caption, marginTop: 3, textAlign: 'center' },
  outline: {
    minHeight: 54,
    borderRadius: 27,
    borderWidth: 2,
    flexDirection: 'row',
    gap: 8,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 12,
    paddingVertical: 8,
  },
  outlineLabel: { flexShrink: 1, fontSize: textSize.item, textAlign: 'center' },
  link: { fontSize: textSize.body, textAlign: 'center', textDecorationLine: 'underline' },
});
