import { type ReactNode, useState } from 'react';
import { ActivityIndicator } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { forceFullResync } from '@/sync/pull';
import { useAube } from '@/ui/theme';
import { useSubmitGuard } from '@/ui/useSubmitGuard';

/** Brings every record of the business again, and tells what came of it. */
export function useFullResync(businessId: string, userId: string) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const guard = useSubmitGuard();
  const [running, setRunning] = useState(false);
  const [result, setResult] = useState<string | null>(null);

  const start = () =>
    guard(async () => {
      setRunning(true);
      setResult(null);
      const pulled = await forceFullResync(businessId, userId);
      setRunning(false);
      setResult(
        pulled.success
          ? t('settings.v2.resyncDone', { count: pulled.entitiesReceived ?? 0 })
          : t('settings.v2.resyncFailed', { reason: pulled.errorMessage ?? '—' }),
      );
    });

  const spinner: ReactNode = running ? <ActivityIndicator color={palette.brand} /> : undefined;
  return { running, spinner, line: running ? t('settings.syncInProgress') : result, start };
}
