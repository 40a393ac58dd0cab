import { useEffect } from 'react';
import { View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { useSignOut } from '@/navigation/useSignOut';
import { startPush } from '@/sync/startPush';
import { useSyncStatus } from '@/sync/status';
import { BottomSheet } from '@/ui/BottomSheet';
import { LinkText, OutlineButton } from '@/ui/buttons';
import { FieldError } from '@/ui/fields';
import { AText } from '@/ui/text';
import { useSubmission } from '@/ui/useSubmission';

/** The question, and what would stay behind on a phone that may go to somebody else. */
export function SignOutSheet({ visible, onClose }: { visible: boolean; onClose: () => void }) {
  const { t } = useTranslation();
  const signOut = useSignOut();
  const { busy, error, submit } = useSubmission();
  const { pending } = useSyncStatus();
  useEffect(() => {
    if (visible) startPush();
  }, [visible]);
  return (
    <BottomSheet visible={visible} onClose={onClose}>
      <AText w={700} size="title" accessibilityRole="header">
        {t('settings.logout')}
      </AText>
      <AText size="body" style={{ marginTop: 10 }}>
        {t('settings.logoutConfirm')}
      </AText>
      {pending > 0 && (
        <AText w={600} size="body" style={{ marginTop: 10 }}>
          {t('settings.logoutUnsent', { count: pending })}
        </AText>
      )}
      <FieldError>{error}</FieldError>
      <View style={{ marginTop: 20, gap: 18 }}>
        <OutlineButton
          danger
          label={t('settings.logoutConfirmButton')}
          disabled={busy}
          onPress={() => submit(signOut)}
        />
        <LinkText label={t('common.cancel')} onPress={onClose} />
      </View>
    </BottomSheet>
  );
}
