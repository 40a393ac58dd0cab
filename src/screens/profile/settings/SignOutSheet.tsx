import { useEffect, useState } from 'react';
import { View } from 'react-native';
import type { UserRow } from '@/db/rows';
import { useTranslation } from '@/i18n/I18nProvider';
import { useSignOut } from '@/navigation/useSignOut';
import { isOnlyHere } from '@/services/accounts/signedInAccount';
import { prettyPhone } from '@/services/phoneNumbers';
import { startPush } from '@/sync/startPush';
import { useSyncStatus } from '@/sync/status';
import { BottomSheet } from '@/ui/BottomSheet';
import { LinkText, OutlineButton } from '@/ui/buttons';
import { FieldError } from '@/ui/fields';
import { showAnswer } from '@/ui/showAnswer';
import { AText } from '@/ui/text';
import { useSubmission } from '@/ui/useSubmission';

interface SignOutSheetProps {
  visible: boolean;
  user: UserRow;
  onClose: () => void;
  onCorrectNumber: () => void;
}

/** The question, and what would stay behind on a phone that may go to somebody else. */
export function SignOutSheet({ visible, user, onClose, onCorrectNumber }: SignOutSheetProps) {
  const { t } = useTranslation();
  const signOut = useSignOut();
  const { busy, error, submit } = useSubmission();
  const { pending } = useSyncStatus();
  useEffect(() => {
    if (visible) startPush();
  }, [visible]);
  // With a mistyped number nobody would find the way back.
  const [needsNumber, setNeedsNumber] = useState(false);
  useEffect(() => (visible ? showAnswer(isOnlyHere(user), setNeedsNumber) : undefined), [visible, user]);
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
      {needsNumber && (
        <>
          <AText size="body" style={{ marginTop: 10 }}>
            {t('settings.logoutNumber')}
          </AText>
          <AText w={700} size="title" style={{ marginTop: 6, marginBottom: 12 }}>
            {prettyPhone(user.phone_number)}
          </AText>
          <LinkText label={t('phone.correctNumber')} onPress={onCorrectNumber} />
        </>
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
