import { useReceivedRecords } from '@/sync/receivedRecords';
import { formatNumber } from '@/ui/format';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';

/** The shop of many years takes minutes to come: it is seen to move. */
export function ReceivedRecords() {
  const { palette } = useAube();
  const count = useReceivedRecords();
  if (count < 2) return null;
  return (
    <AText size="body" style={{ color: palette.muted, textAlign: 'center' }}>
      {`${formatNumber(count, 0, 'fr')} enregistrements reçus`}
    </AText>
  );
}
