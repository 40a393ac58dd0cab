import { View } from 'react-native';
import { useOfflineServed } from '@/api/offlineCache';
import { useTranslation } from '@/i18n/I18nProvider';
import { formatDayAndTime } from '@/services/dates';
import { AText } from './text';
import { useAube } from './theme';

/** Says that the figures of the service are the last known ones, and from when. `force` when a screen knows it itself. */
export function OfflineBanner({ force = false }: { force?: boolean }) {
  const { t, language } = useTranslation();
  const { palette } = useAube();
  const cachedAt = useOfflineServed();
  if (!cachedAt && !force) return null;
  return (
    <View
      accessibilityRole="alert"
      accessibilityLiveRegion="polite"
      style={{
        marginTop: 10,
        marginHorizontal: 20,
        borderRadius: 16,
        paddingVertical: 10,
        paddingHorizontal: 16,
        backgroundColor: palette.amber.bg,
      }}
    >
      <AText w={500} size="detail" style={{ color: palette.amber.tx }}>
        {`${t('offlineBanner.text')}${cachedAt ? ` (${formatDayAndTime(cachedAt, language)})` : ''}.`}
      </AText>
    </View>
  );
}
