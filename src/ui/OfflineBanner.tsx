import { View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { formatDayAndTime } from '@/services/dates';
import { AText } from './text';
import { useAube } from './theme';

/** Says that what the screen shows are last known figures of the service. `readAt`: when the oldest of them was read. */
export function OfflineBanner({ readAt }: { readAt: string | null }) {
  const { t, language } = useTranslation();
  const { palette } = useAube();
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
        {`${t('offlineBanner.text')}${readAt ? ` (${formatDayAndTime(readAt, language)})` : ''}.`}
      </AText>
    </View>
  );
}
