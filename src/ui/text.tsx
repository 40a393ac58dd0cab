import { Text, type TextProps } from 'react-native';
import { useAube } from './theme';
import { type FontWeight, outfit } from './tokens';

/** How far text follows the phone's font size before screens would break. */
export const MAX_FONT_SCALE = 1.3;

export interface ATextProps extends TextProps {
  /** The weight. */
  w?: FontWeight;
}

/** French signs and the currency stay on the line of the word they belong to. */
const keepTogether = (text: string) => text.replace(/ (?=[?!:;»]|F\b)|(?<=«) /g, '\u00a0');

/** All text of the kit. */
export function AText({ w = 400, style, children, ...text }: ATextProps) {
  const { palette } = useAube();
  return (
    <Text
      maxFontSizeMultiplier={MAX_FONT_SCALE}
      {...text}
      style={[{ fontFamily: outfit(w), color: palette.ink }, style]}
    >
      {typeof children === 'string' ? keepTogether(children) : children}
    </Text>
  );
}

/** The small capitals that introduce a group of cards. */
export function SectionLabel({ children }: { children: string }) {
  const { palette } = useAube();
  return (
    <AText
      w={600}
      accessibilityRole="header"
      accessibilityLabel={children}
      style={{
        fontSize: 13,
        letterSpacing: 1.4,
        color: palette.muted,
        marginHorizontal: 26,
        marginTop: 16,
        marginBottom: 4,
      }}
    >
      {children.toUpperCase()}
    </AText>
  );
}
