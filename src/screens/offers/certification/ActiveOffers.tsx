/*
 * Shows the number of active offers in a card that opens the offer history when pressed. The count
 * comes from the caller, and the route's params say whose history to open.
 */
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { Press } from '@/ui/press';
import { GlassCard } from '@/ui/screen';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';

/** How many offers run. It leads to all of them: they sell, and may have to be withdrawn, whatever the review says. */
export function ActiveOffers({ count }: { count: number }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const { navigate } = useNavigation();
  // Passed on unchanged, so the history opens with the same params as this page.
  const person = useParams<'Certification'>();
  // Used both as the visible caption and, joined with the count, as the name of the button: a
  // count of 1 gives "Offres actives, 1".
  const label = t('certification.activeOffersLabel');
  return (
    <Press label={`${label}, ${count}`} onPress={() => navigate('OpportunityHistory', person)}>
      <GlassCard style={styles.card}>
        <View style={styles.texts}>
          <AText size="detail" style={{ color: palette.muted }}>
            {label}
          </AText>
          <AText w={700} size="title">
            {count}
          </AText>
        </View>
        <Icon d={icons.forward} color={palette.muted} size={18} stroke={2} />
      </GlassCard>
    </Press>
  );
}

const styles = StyleSheet.create({
  card: { flexDirection: 'row', alignItems: 'center' },
  texts: { flex: 1 },
});
