import { StyleSheet, View } from 'react-native';
import { ListCard } from '@/ui/ListCard';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';

interface PastPayment {
  id: string;
  /** When, and with which receipt. */
  line: string;
  amount: string;
}

/** What was paid back on a debt, or returned of change, the oldest first. */
export function PastPayments({ payments }: { payments: PastPayment[] }) {
  const { palette } = useAube();
  return (
    <ListCard mt={6}>
      {payments.map(({ id, line, amount }) => (
        <View key={id} style={styles.row}>
          <AText size="message" style={{ flex: 1 }}>
            {line}
          </AText>
          <AText w={600} size="body" style={{ color: palette.brand }}>
            {amount}
          </AText>
        </View>
      ))}
    </ListCard>
  );
}

const styles = StyleSheet.create({
  row: { minHeight: 44, paddingVertical: 8, flexDirection: 'row', alignItems: 'center', gap: 12 },
});
