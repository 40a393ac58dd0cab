import { useEffect, useState } from 'react';
import { View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { removalNotice } from '@/navigation/removalNotice';
import { startPush } from '@/sync/startPush';
import {
  type BlockedOperation,
  listBlockedOperations,
  retryBlockedOperations,
  useSyncStatus,
} from '@/sync/status';
import { BottomSheet } from '@/ui/BottomSheet';
import { HeroButton, LinkText } from '@/ui/buttons';
import { FieldError } from '@/ui/fields';
import { showAnswer } from '@/ui/showAnswer';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { useSubmission } from '@/ui/useSubmission';

/** The others would only make the list longer: the same cause stands behind most. */
const SHOWN = 8;

/** "sale item (create)" */
const describeOperation = ({ entity_type, operation_type }: BlockedOperation): string =>
  `${entity_type.toLowerCase().replaceAll('_', ' ')} (${operation_type.toLowerCase()})`;

/** What waits for the server, and what it refused. */
export function SyncSheet({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const { pending, blocked, offline, diag } = useSyncStatus();
  const { busy, error, submit } = useSubmission();
  const [refused, setRefused] = useState<BlockedOperation[]>([]);
  useEffect(() => showAnswer(listBlockedOperations(), setRefused), []);

  const retry = () =>
    submit(async () => {
      await retryBlockedOperations();
      // What was recorded in a business that the user has left stays.
      setRefused(await listBlockedOperations());
      startPush();
    });

  const left = refused.find(({ left_business }) => left_business !== null);
  const mayRetry = refused.some(({ left_business }) => left_business === null);

  const muted = { color: palette.muted };
  return (
    <BottomSheet visible onClose={onClose}>
      <AText w={700} size="title" accessibilityRole="header">
        {t('settings.v2.syncState')}
      </AText>
      <View style={{ marginTop: 12, gap: 8 }}>
        <AText size="body">{t(offline ? 'settings.v2.syncOffline' : 'settings.v2.syncOnline')}</AText>
        <AText w={600} size="body">
          {t('settings.v2.syncPendingLine', { count: pending })}
        </AText>
        <AText w={600} size="body">
          {t('settings.v2.syncBlockedLine', { count: blocked })}
        </AText>
        {diag && (
          <AText size="small" style={muted}>
            {diag}
          </AText>
        )}
      </View>
      {refused.length > 0 && (
        <View style={{ marginTop: 16, gap: 8 }}>
          <AText size="detail">{t('settings.v2.syncBlockedHelp')}</AText>
          {refused.slice(0, SHOWN).map((operation) => (
            <View key={operation.id}>
              <AText size="detail">{`• ${describeOperation(operation)}`}</AText>
              {operation.error_message && (
                <AText size="small" style={[muted, { marginLeft: 12 }]}>
                  {operation.error_message}
                </AText>
              )}
            </View>
          ))}
          {left && <AText size="detail">{removalNotice(t, left.left_business).message}</AText>}
          {mayRetry && (
            <HeroButton
              label={t('settings.v2.syncRetry')}
              loading={busy}
              onPress={retry}
              style={{ marginTop: 10 }}
            />
          )}
        </View>
      )}
      <FieldError>{error}</FieldError>
      <View style={{ marginTop: 20 }}>
        <LinkText label={t('common.cancel')} onPress={onClose} />
      </View>
    </BottomSheet>
  );
}
