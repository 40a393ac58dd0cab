import { type ComponentProps, type ReactNode, useState } from 'react';
import {
  type LayoutChangeEvent,
  type StyleProp,
  StyleSheet,
  TextInput,
  type TextStyle,
  View,
  type ViewStyle,
} from 'react-native';
import { useSelectionOnEntry } from '@/platform/selectionOnEntry';
import { Icon } from './icon';
import { icons } from './icons';
import { surfaceStyle } from './shadow';
import { AText, getTextScale, MAX_FONT_SCALE } from './text';
import { useAube } from './theme';
import { outfit, textSize } from './tokens';

interface AInputProps extends ComponentProps<typeof TextInput> {
  /** The placeholder of a field that grows doesn't make it grow. */
  hintOnOneLine?: boolean;
}

type InputProps = Omit<AInputProps, 'style'>;

/** Where all text is typed: the kit's letters, without a frame of its own. */
export function AInput({ style, ...input }: AInputProps) {
  const { palette } = useAube();
  const selection = useSelectionOnEntry(input);
  const hint = useWholeHint(input, StyleSheet.flatten(style));
  return (
    <TextInput
      maxFontSizeMultiplier={MAX_FONT_SCALE}
      // What names a field has to be readable in the sun.
      placeholderTextColor={input['aria-label'] === input.placeholder ? palette.muted : palette.placeholder}
      {...input}
      {...(input.selectTextOnFocus && selection)}
      onLayout={hint.onLayout}
      style={[styles.bare, { color: palette.ink }, style, hint.style]}
    />
  );
}

/** What a hint is wide, in letters' heights. */
const widthOf = (hint: string): number =>
  [...hint].reduce(
    (sum, sign) => sum + (/[mw]/i.test(sign) ? 0.85 : /[ijlrtf1 .,:'()·]/.test(sign) ? 0.28 : 0.59),
    0,
  );
const SMALLEST_HINT = 11;

/** A phone cuts off a placeholder that is too long for its line: it gets smaller letters, what is typed keeps its own. */
function useWholeHint(
  { placeholder = '', value, multiline, hintOnOneLine, onLayout }: InputProps,
  style: TextStyle = {},
) {
  const [fitting, setFitting] = useState<number | null>(null);
  const { fontSize = textSize.body, paddingHorizontal = 0, paddingRight = paddingHorizontal } = style;
  return {
    onLayout: (event: LayoutChangeEvent) => {
      onLayout?.(event);
      const room = event.nativeEvent.layout.width - Number(paddingHorizontal) - Number(paddingRight);
      const size = room / (widthOf(placeholder) * getTextScale());
      setFitting(size < fontSize && (!multiline || hintOnOneLine) ? size : null);
    },
    style: fitting !== null &&
      value === '' && { fontSize: Math.max(fitting, SMALLEST_HINT / getTextScale()) },
  };
}

interface FieldInputProps extends InputProps {
  error?: string | null;
  /** A small button at the end of the line. */
  end?: ReactNode;
}

interface FieldProps extends FieldInputProps {
  label: string;
  /** For the whole field, label and error included. */
  style?: StyleProp<ViewStyle>;
}

/** A text input with its label and what is wrong with it. */
export function Field({ label, style, ...input }: FieldProps) {
  const { palette } = useAube();
  return (
    <View style={[{ marginTop: 10 }, style]}>
      <AText size="detail" style={{ color: palette.muted, marginBottom: 5 }}>
        {label}
      </AText>
      <FieldInput aria-label={label} placeholderTextColor={palette.placeholder} {...input} />
    </View>
  );
}

/** Names the chips or other choices under it, as a field's label names its input. */
export function FormLabel({ children }: { children: string }) {
  const { palette } = useAube();
  return (
    <AText size="detail" style={{ color: palette.muted, marginTop: 16, marginBottom: 8 }}>
      {children}
    </AText>
  );
}

/** The input of a field alone, for places that name it in another way. */
export function FieldInput({ error, end, ...input }: FieldInputProps) {
  const { palette } = useAube();
  return (
    <>
      <View>
        <AInput
          {...input}
          style={[
            styles.input,
            input.multiline ? styles.severalLines : styles.oneLine,
            { backgroundColor: palette.white, borderColor: error ? palette.red.accent : palette.border },
            end !== undefined && styles.beforeEnd,
          ]}
        />
        {end && <View style={styles.end}>{end}</View>}
      </View>
      <FieldError>{error}</FieldError>
    </>
  );
}

/** What is wrong with the input above it. */
export function FieldError({ children }: { children?: string | null }) {
  const { palette } = useAube();
  if (!children) return null;
  return (
    <AText
      accessibilityRole="alert"
      accessibilityLiveRegion="polite"
      size="detail"
      style={{ color: palette.red.accent, marginTop: 4 }}
    >
      {children}
    </AText>
  );
}

interface SearchBarProps extends InputProps {
  value: string;
  onChangeText: (text: string) => void;
  style?: StyleProp<ViewStyle>;
}

/** The search above a list. A `ref` reaches the input, so that a screen can focus it. */
export function SearchBar({ style, ...input }: SearchBarProps) {
  const { palette } = useAube();
  return (
    <View style={[styles.search, { backgroundColor: palette.glass }, surfaceStyle(palette), style]}>
      <Icon d={icons.search} color={palette.muted} size={20} stroke={2} />
      <AInput
        accessibilityRole="search"
        aria-label={input.placeholder}
        placeholderTextColor={palette.muted}
        returnKeyType="search"
        {...input}
        style={styles.searchInput}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  // The caret shows where one types; browsers would add a thick black frame.
  bare: { fontFamily: outfit(400), outlineStyle: 'solid', outlineWidth: 0 },
  input: {
    borderRadius: 16,
    borderWidth: 1.5,
    paddingHorizontal: 16,
    fontSize: textSize.item,
  },
  beforeEnd: { paddingRight: 50 },
  end: { position: 'absolute', right: 4, top: 4 },
  oneLine: { height: 52, paddingVertical: 0 },
  severalLines: { minHeight: 52, paddingVertical: 14, textAlignVertical: 'top' },
  search: {
    marginTop: 16,
    marginHorizontal: 20,
    height: 52,
    borderRadius: 26,
    paddingHorizontal: 18,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
  },
  searchInput: {
    flex: 1,
    minWidth: 0,
    alignSelf: 'stretch',
    paddingVertical: 0,
    fontSize: textSize.message,
  },
});
