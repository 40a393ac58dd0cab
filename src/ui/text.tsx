import { Children, type ReactNode } from 'react';
import { PixelRatio, Text, type TextProps } from 'react-native';
import { fitText } from '@/platform/fitText';
import { splitPhoneValue } from './phoneCountries';
import { useAube } from './theme';
import { type FontWeight, outfit, type TextSize, textSize } from './tokens';

/** How far text follows the phone's font size before screens would break. */
export const MAX_FONT_SCALE = 1.3;

/** How much larger than designed texts are on this phone: for the places whose width is made for them. */
export const getTextScale = (): number => Math.min(PixelRatio.getFontScale(), MAX_FONT_SCALE);

export interface ATextProps extends TextProps {
  /** The weight. */
  w?: FontWeight;
  size?: TextSize;
}

const SIGNS = / (?=[?!:;»%]|F(?:CFA)?\b)|(?<=[«×]) |\u202f/;
/** Thousands, "2 × Savon" and "25 kg". */
const AFTER_A_NUMBER = /(?<=\d) (?=\d{3}(?!\d)|×|(?:kg|g|L|l|cl|ml|km|m|cm|W)\b)/;
const KEPT_SPACES = new RegExp(`${SIGNS.source}|${AFTER_A_NUMBER.source}`, 'g');

/**
 * French signs, the currency and units stay on the line of what they belong to, and so does each part of an amount. Its
 * thousands stand apart by a full space, as the narrow one of French numbers can hardly be seen in the sun.
 */
const spaced = (node: ReactNode): ReactNode =>
  typeof node === 'string'
    ? node
        .replace(KEPT_SPACES, '\u00a0')
        .replace(DOCUMENT_NUMBER, (number) => number.replaceAll('-', '-\u2060'))
        .replace(PHONE_NUMBER, spacedPhone)
    : node;

/** "R-2026-A1B2-000031" */
const DOCUMENT_NUMBER = /\b[A-Z]-\d{4}-[0-9A-Z]{4}-\d{6}\b/g;

/** "+22890214578", but not in the address of a page. */
const PHONE_NUMBER = /(?<![\w/=])\+\d{8,15}\b/g;

/** In pairs, as people dictate it: "+228 90 21 45 78". An odd digit joins the first: "+224 621 23 45 67". */
function spacedPhone(phone: string): string {
  const { country, number } = splitPhoneValue(phone);
  if (number.startsWith('+')) return phone;
  return `+${country.dialCode}\u00a0${number.replace(/(?<=\d)\d(?=(?:\d\d)+$)/g, '$&\u00a0')}`;
}

/** All text of the kit. */
export function AText({ w = 400, size, style, children, ...text }: ATextProps) {
  const { palette } = useAube();
  return (
    <Text
      maxFontSizeMultiplier={MAX_FONT_SCALE}
      ref={text.adjustsFontSizeToFit ? fitText : undefined}
      {...text}
      style={[{ fontFamily: outfit(w), color: palette.ink }, size && { fontSize: textSize[size] }, style]}
    >
      {Array.isArray(children) ? Children.map(children, spaced) : spaced(children)}
    </Text>
  );
}

/**
 * The name of a thing in a list. It has one line, and a second one for readers of large letters. What is too long
 * loses its middle: names of goods differ at their end, "Riz parfumé 1 kg" from "Riz parfumé 25 kg".
 */
export function ItemName(text: ATextProps) {
  const large = PixelRatio.getFontScale() > 1;
  return <AText numberOfLines={large ? 2 : 1} ellipsizeMode={large ? 'tail' : 'middle'} {...text} />;
}

/** For a text in a narrow place: a single word, which no line can break, gets smaller there instead. */
export const wholeWord = (text: string): TextProps =>
  /\s/.test(text) ? {} : { numberOfLines: 1, adjustsFontSizeToFit: true };

/**
 * What the longest word of a text is wide: whatever leaves it less room beside itself has to go below it. A record that
 * lacks its name must not take the whole list with it.
 */
export const longestWord = (text: string | null, size: TextSize): number =>
  Math.max(...(text ?? '').split(/\s/).map((word) => word.length)) * 0.6 * textSize[size] * getTextScale();

/** The small capitals that introduce a group of cards. */
export function SectionLabel({ children }: { children: string }) {
  const { palette } = useAube();
  return (
    <AText
      w={600}
      accessibilityRole="header"
      accessibilityLabel={children}
      size="caption"
      style={{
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
