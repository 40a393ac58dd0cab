import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';

/** Names the chips under it, as a field's label names its input. */
export function FormLabel({ children }: { children: string }) {
  const { palette } = useAube();
  return (
    <AText style={{ fontSize: 14, color: palette.muted, marginTop: 16, marginBottom: 8 }}>{children}</AText>
  );
}
