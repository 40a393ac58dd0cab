import type { ComponentProps } from 'react';
import { StyleSheet } from 'react-native';
import { AInput } from '@/ui/fields';
import { Press } from '@/ui/press';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { outfit, textSize } from '@/ui/tokens';

/** The one input of a card that holds nothing else: large, named by its placeholder. */
export function LoneInput({ style, ...input }: ComponentProps<typeof AInput>) {
  const { palette } = useAube();
  return (
    <AInput
      aria-label={input.placeholder}
      {...input}
      style={[styles.input, { backgroundColor: palette.white, borderColor: palette.border }, style]}
    />
  );
}

/** A question with its answer as a link: "Deja un compte ? Se connecter". */
export function QuestionLink({
  question,
  answer,
  onPress,
}: {
  question: string;
  answer: string;
  onPress: () => void;
}) {
  const { palette } = useAube();
  return (
    <Press label={`${question} ${answer}`} role="link" onPress={onPress} hitSlop={12} style={styles.question}>
      <AText size="body" style={{ color: palette.muted, textAlign: 'center' }}>
        {question}{' '}
        <AText w={600} size="body" style={{ color: palette.orange.tx }}>
          {answer}
        </AText>
      </AText>
    </Press>
  );
}

/** What to know before filling in; `outside` the card it stands under. */
export function Hint({ text, outside = false }: { text: string; outside?: boolean }) {
  const { palette } = useAube();
  return <AText style={[styles.hint, outside && styles.outside, { color: palette.muted }]}>{text}</AText>;
}

const styles = StyleSheet.create({
  input: {
    height: 56,
    borderRadius: 16,
    borderWidth: 1.5,
    paddingHorizontal: 16,
    fontSize: textSize.heading,
    fontFamily: outfit(500),
  },
  question: { alignSelf: 'center' },
  hint: { fontSize: textSize.detail, lineHeight: 20, marginTop: 12 },
  outside: { marginHorizontal: 36, textAlign: 'center' },
});
