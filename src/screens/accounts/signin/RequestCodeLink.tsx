import { ActivityIndicator, StyleSheet } from 'react-native';
import { requestOtp } from '@/api/auth';
import { LinkText } from '@/ui/buttons';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { textSize } from '@/ui/tokens';
import { useSubmission } from '@/ui/useSubmission';

interface RequestCodeLinkProps {
  phoneNumber: string;
  label: string;
  disabled?: boolean;
  /** Said when the server gives no reason of its own. */
  refusal: string;
  showError: (error: string | null) => void;
  onSent: () => void;
}

/** Has the server send a one-time code, and turns while it waits. */
export function RequestCodeLink({
  phoneNumber,
  label,
  disabled = false,
  refusal,
  showError,
  onSent,
}: RequestCodeLinkProps) {
  const { palette } = useAube();
  const { busy, submit } = useSubmission();

  const request = () =>
    submit(async () => {
      showError(null);
      const reply = await requestOtp(phoneNumber);
      if (reply.success) onSent();
      else showError(reply.errorMessage ?? refusal);
    });

  if (busy) return <ActivityIndicator color={palette.brand} />;
  if (disabled) return <AText style={[styles.waiting, { color: palette.muted }]}>{label}</AText>;
  return <LinkText label={label} onPress={request} />;
}

const styles = StyleSheet.create({
  waiting: { fontSize: textSize.body, textAlign: 'center' },
});
