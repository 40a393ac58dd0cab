import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';

/** Why a code or a payment was refused, under the pad where it was typed. */
export function WalletError({ children }: { children?: string | null }) {
  const { palette } = useAube();
  if (!children) return null;
  return (
    <AText
      w={600}
      size="message"
      accessibilityRole="alert"
      accessibilityLiveRegion="polite"
      style={{
        color: palette.red.accent,
        textAlign: 'center',
        lineHeight: 21,
        marginTop: 18,
        marginHorizontal: 28,
      }}
    >
      {children}
    </AText>
  );
}
