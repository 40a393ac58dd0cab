import { StyleSheet, View } from 'react-native';
import type { SharedLocation } from '@/api/conversations';
import { useTranslation } from '@/i18n/I18nProvider';
import { useNavigation } from '@/navigation/useNavigation';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { Press } from '@/ui/press';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';

/** What a message with a position says; the card says it too. */
export const POSITION_TEXT = '📍 Position partagée';

/** A shared position; it opens the way there. */
export function PositionCard({ latitude, longitude }: SharedLocation) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const navigation = useNavigation();
  return (
    <Press
      label={t('interactionDetail.followLocationButton')}
      onPress={() => navigation.navigate('Livraison', { latitude, longitude })}
      style={[styles.card, { backgroundColor: palette.white, borderColor: palette.border }]}
    >
      <View style={[styles.map, { backgroundColor: palette.brandSoft }]}>
        <View style={[styles.road, { transform: [{ rotate: '-14deg' }], backgroundColor: palette.white }]} />
        <View style={[styles.road, { transform: [{ rotate: '68deg' }], backgroundColor: palette.white }]} />
        <Icon d={icons.pin} color={palette.red.accent} size={30} />
      </View>
      <View style={styles.texts}>
        <AText w={600} size="detail">
          {POSITION_TEXT}
        </AText>
        <AText w={600} size="caption" style={{ color: palette.brand }}>
          {t('interactionDetail.followLocationButton')}
        </AText>
      </View>
    </Press>
  );
}

const styles = StyleSheet.create({
  card: { width: 220, maxWidth: '100%', borderRadius: 16, borderWidth: 1, overflow: 'hidden' },
  map: { height: 84, alignItems: 'center', justifyContent: 'center', overflow: 'hidden' },
  road: { position: 'absolute', width: 320, height: 10 },
  texts: { paddingHorizontal: 12, paddingVertical: 8, gap: 2 },
});
