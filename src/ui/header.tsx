import { NavigationContext } from '@react-navigation/native';
import { type ReactNode, useContext, useState } from 'react';
import { Animated, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { GuideModal } from '@/guides/GuideModal';
import { DiagonalFill } from './gradient';
import { Icon } from './icon';
import { icons } from './icons';
import { easeOut, useLoop } from './motion';
import { Press, type PressProps } from './press';
import { surfaceStyle } from './shadow';
import { AText, getTextScale } from './text';
import { useAube } from './theme';
import { textSize } from './tokens';

const SIDE = 20;
const BUTTON = 40;
const BESIDE_TITLE = 12;

interface AubeHeaderProps {
  title: string;
  /** The name of the screen's help guide. */
  screen: string;
  /** Instead of going back one screen. */
  onBack?: () => void;
}

/** The top of every full screen that is no tab. */
export const AubeHeader = ({ screen, ...header }: AubeHeaderProps) => (
  <TitleHeader {...header}>
    <AideButton screen={screen} />
  </TitleHeader>
);

/** The same with another button at its end. */
export function TitleHeader({
  title,
  onBack,
  children,
}: Omit<AubeHeaderProps, 'screen'> & { children: ReactNode }) {
  const { width } = useWindowDimensions();
  // In one line its letters would get too small.
  const isLong = title.length * SMALLEST_LETTER * getTextScale() > width - 2 * (SIDE + BUTTON + BESIDE_TITLE);
  return (
    <HeaderRow>
      <BackButton onPress={onBack} />
      <AText
        w={600}
        numberOfLines={isLong ? 2 : 1}
        adjustsFontSizeToFit
        accessibilityRole="header"
        style={[styles.title, isLong && styles.longTitle]}
      >
        {title}
      </AText>
      {children}
    </HeaderRow>
  );
}

/** The width of a letter of 15 points. */
const SMALLEST_LETTER = 7;

/** The row that headers stand in: clear of the status bar, and never nearer than 20 to the top. */
export function HeaderRow({ children }: { children: ReactNode }) {
  const { top } = useSafeAreaInsets();
  return <View style={[styles.row, { marginTop: Math.max(top, 20) }]}>{children}</View>;
}

/** Goes back one screen, or does what it is given to do. */
export function BackButton({ onPress }: { onPress?: () => void }) {
  const { palette } = useAube();
  const navigation = useContext(NavigationContext);
  return (
    <RoundButton label="Retour" onPress={onPress ?? (() => navigation?.goBack())}>
      <Icon d={icons.back} color={palette.ink} size={22} stroke={2.2} />
    </RoundButton>
  );
}

/** A round button of a header. */
export function RoundButton(props: Omit<PressProps, 'style'>) {
  const { palette } = useAube();
  const shadow = { color: '#14231E', opacity: 0.1, radius: 10, y: 2 };
  return (
    <Press
      hitSlop={8}
      {...props}
      style={[styles.round, { backgroundColor: palette.glass }, surfaceStyle(palette, shadow)]}
    />
  );
}

/** Opens the help cards of a screen. */
export function AideButton({ screen }: { screen: string }) {
  const { palette } = useAube();
  const [open, setOpen] = useState(false);
  return (
    <View>
      {palette.animations && <Pulse />}
      <RoundButton label="Aide" onPress={() => setOpen(true)}>
        <View style={styles.disc}>
          <DiagonalFill colors={['#1FB38A', '#0F6E56']} flat="#0F6E56" />
          <AText w={700} allowFontScaling={false} style={{ fontSize: 16, color: '#FFFFFF' }}>
            ?
          </AText>
        </View>
      </RoundButton>
      <GuideModal screen={screen} visible={open} onClose={() => setOpen(false)} />
    </View>
  );
}

function Pulse() {
  const spread = useLoop(true, 2400, easeOut);
  return (
    <Animated.View
      style={[
        styles.pulse,
        {
          opacity: spread.interpolate({ inputRange: [0, 1], outputRange: [0.5, 0] }),
          transform: [{ scale: spread.interpolate({ inputRange: [0, 1], outputRange: [1, 1.35] }) }],
        },
      ]}
    />
  );
}

const styles = StyleSheet.create({
  row: { height: 48, marginHorizontal: SIDE, flexDirection: 'row', alignItems: 'center' },
  title: { flex: 1, marginHorizontal: BESIDE_TITLE, fontSize: textSize.header, letterSpacing: -0.3 },
  longTitle: { fontSize: textSize.body, lineHeight: 19 },
  round: {
    width: BUTTON,
    height: BUTTON,
    borderRadius: BUTTON / 2,
    alignItems: 'center',
    justifyContent: 'center',
  },
  disc: {
    width: 28,
    height: 28,
    borderRadius: 14,
    overflow: 'hidden',
    alignItems: 'center',
    justifyContent: 'center',
  },
  pulse: {
    position: 'absolute',
    width: 40,
    height: 40,
    borderRadius: 20,
    borderWidth: 2,
    borderColor: 'rgba(15, 110, 86, .5)',
    pointerEvents: 'none',
  },
});
