import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { formatDateMedium } from '@/services/dates';
import type { CustomerEngagement } from '@/services/sales/customers';
import { Press } from '@/ui/press';
import { GlassCard } from '@/ui/screen';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { useAmountFormat } from '@/ui/useAmountFormat';

interface EngagementCardProps {
  tone: 'red' | 'amber';
  title: string;
  engagements: CustomerEngagement[];
  onPress: (id: string) => void;
}

/** What is still open with the customer, in the colour that it has everywhere; nothing when there is none. */
export function EngagementCard({ tone, title, engagements, onPress }: EngagementCardProps) {
  const { language } = useTranslation();
  const format = useAmountFormat('books');
  const { palette } = useAube();
  if (engagements.length === 0) return null;
  const { bg, tx, accent } = palette[tone];
  return (
    <GlassCard pad={[6, 16]} style={{ backgroundColor: bg }}>
      {engagements.map(({ id, createdAt, remainingAmount }) => {
        const date = formatDateMedium(createdAt, language);
        const amount = format(remainingAmount);
        return (
          <Press
            key={id}
            label={[title, date, amount].join(', ')}
            onPress={() => onPress(id)}
            style={styles.row}
          >
            <View style={{ flex: 1 }}>
              <AText w={600} size="body" style={{ color: accent }}>
                {title}
              </AText>
              <AText size="detail" style={{ color: tx }}>
                {date}
              </AText>
            </View>
            <AText w={700} size="lead" style={{ color: accent }}>
              {amount}
            </AText>
          </Press>
        );
      })}
    </GlassCard>
  );
}

const styles = StyleSheet.create({
  row: { minHeight: 56, flexDirection: 'row', alignItems: 'center', gap: 12 },
});
