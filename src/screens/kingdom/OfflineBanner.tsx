import { useOfflineServed } from '@/api/offlineCache';
import { useTranslation } from '@/i18n/I18nProvider';
import { formatDateTime } from '@/services/dates';
import { Notice } from '@/ui/notices';

/** Says that what the screen shows is the last known copy, and of when. */
export function OfflineBanner({ force = false }: { force?: boolean }) {
  const { t, language } = useTranslation();
  const servedFrom = useOfflineServed();
  if (!servedFrom && !force) return null;
  const time = servedFrom ? ` (${formatDateTime(servedFrom, language)})` : '';
  return <Notice tone="amber">{`${t('royaume.lastKnown')}${time}.`}</Notice>;
}
