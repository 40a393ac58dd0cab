import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';

/** What an article costs outside the offer, struck through. */
export function UsualPrice({ children }: { children: string }) {
  const { palette } = useAube();
  return (
    <AText size="detail" style={{ color: palette.muted, textDecorationLine: 'line-through' }}>
      {children}
    </AText>
  );
}
