/*
 * Supplies the common frame, field, error line and button of the administrators' pages, and the
 * helper that unwraps what the service replies. A page passes its fields and buttons as children
 * of the frame, which scrolls them and keeps them above the keyboard. `answerOf` turns a failed
 * reply into a thrown error, so a caller can go on as if the data were there and leave the message
 * to whatever catches it.
 */
import type { ComponentProps, ReactNode } from 'react';
import { ActivityIndicator, ScrollView, StyleSheet } from 'react-native';
import type { ApiResult } from '@/api/client';
import { FieldInput } from '@/ui/fields';
import { Press } from '@/ui/press';
import { AboveKeyboard, useScrollEnd } from '@/ui/screen';
import { AText, wholeWord } from '@/ui/text';
import { colors, spacing } from '@/ui/tokens';
import { PlainFrame } from '../network/PlainPage';

interface AdminPageProps {
  title: string;
  children: ReactNode;
  /** A short form stands in the middle. */
  isShort?: boolean;
}

/** A page of the service's administrators: in French alone, without a header. */
export function AdminPage({ title, children, isShort }: AdminPageProps) {
  // More specific than the `padding` of `styles.content`, so it decides the bottom while the other
  // sides keep `spacing.lg`.
  const paddingBottom = useScrollEnd();
  return (
    <PlainFrame>
      <AboveKeyboard>
        <ScrollView
          keyboardShouldPersistTaps="handled"
          contentContainerStyle={[styles.content, isShort && styles.middle, { paddingBottom }]}
        >
          <AText w={700} accessibilityRole="header" size="headline" style={{ textAlign: 'center' }}>
            {title}
          </AText>
          {children}
        </ScrollView>
      </AboveKeyboard>
    </PlainFrame>
  );
}

/** A field that its placeholder names. */
export const AdminField = (input: Omit<ComponentProps<typeof FieldInput>, 'aria-label'>) => (
  <FieldInput aria-label={input.placeholder} autoComplete="off" {...input} />
);

/**
 * With null nothing is drawn, so a page can pass its error on without a test of its own. The
 * polite live region has a screen reader announce a new message once it has finished speaking.
 */
export const AdminError = ({ children }: { children: string | null }) =>
  children && (
    <AText
      accessibilityRole="alert"
      accessibilityLiveRegion="polite"
      size="message"
      style={{ textAlign: 'center', color: colors.danger }}
    >
      {children}
    </AText>
  );

interface AdminButtonProps {
  label: string;
  /**
   * Puts a spinner in place of the label and blocks further presses; the accessible label stays.
   */
  busy: boolean;
  disabled?: boolean;
  /** Ends something. */
  danger?: boolean;
  onPress: () => void;
}

export function AdminButton({ label, busy, disabled = false, danger, onPress }: AdminButtonProps) {
  // The danger style swaps the primary ground for `colors.background`, so the label and the
  // spinner take the danger colour there instead of white.
  const color = danger ? colors.danger : '#FFFFFF';
  return (
    <Press
      label={label}
      aria-busy={busy}
      disabled={busy || disabled}
      onPress={onPress}
      style={[styles.button, danger && styles.danger, (busy || disabled) && { opacity: 0.5 }]}
    >
      {busy ? (
        <ActivityIndicator color={color} />
      ) : (
        <AText w={600} size="item" {...wholeWord(label)} style={{ color, textAlign: 'center' }}>
          {label}
        </AText>
      )}
    </Press>
  );
}

/** What the service has answered, or throws its words for why there is none. */
export function answerOf<Data>({ success, data, errorMessage }: ApiResult<Data>, otherwise: string): Data {
  // Success alone is not enough: a successful reply without data goes on to the throw.
  if (success && data) return data;
  throw new Error(errorMessage ?? otherwise);
}

/**
 * `middle` lets the content grow to the height of the scroll view, which gives `justifyContent`
 * room to centre a short form; longer content still scrolls.
 */
const styles = StyleSheet.create({
  content: { padding: spacing.lg, gap: spacing.md },
  middle: { flexGrow: 1, justifyContent: 'center' },
  button: {
    minHeight: 54,
    marginTop: spacing.sm,
    borderRadius: 16,
    paddingHorizontal: spacing.md,
    paddingVertical: spacing.sm,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.primary,
  },
  danger: { borderWidth: 1.5, borderColor: colors.danger, backgroundColor: colors.background },
});
