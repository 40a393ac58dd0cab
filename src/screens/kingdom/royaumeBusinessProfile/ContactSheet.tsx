/*
 * Lets the user write to the owner of a business from a bottom sheet. The text and the sending
 * belong to useFirstMessage, while the component itself keeps only the error of the last attempt.
 * Submitting clears that error and hands send two callbacks, one that closes the sheet and one
 * that shows the error at the field.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { useFirstMessage } from '@/screens/network/useFirstMessage';
import { useSession } from '@/services/accounts/session';
import { BottomSheet } from '@/ui/BottomSheet';
import { HeroButton, OutlineButton } from '@/ui/buttons';
import { FieldInput } from '@/ui/fields';
import { AText } from '@/ui/text';

interface ContactSheetProps {
  visible: boolean;
  businessName: string;
  toUserId: string;
  onClose: () => void;
}

/** A message to the owner of a business; their conversation opens once it is sent. */
export function ContactSheet({ visible, businessName, toUserId, onClose }: ContactSheetProps) {
  const { t } = useTranslation();
  const { userId } = useSession();
  const { message, setMessage, busy, send } = useFirstMessage(userId);
  const [error, setError] = useState<string | null>(null);
  const placeholder = t('monPedigree.messagePlaceholder');
  // The parent keeps this component mounted and only switches visible, so an error left in state
  // would greet the user at the next opening.
  const close = () => {
    setError(null);
    onClose();
  };
  // The send button is disabled while the trimmed message is empty, so a text of blanks alone does
  // not get here.
  const submit = () => {
    setError(null);
    send(toUserId, close, () => setError(t('royaumeBusinessProfile.notSent')));
  };
  return (
    <BottomSheet visible={visible} onClose={close}>
      <AText w={700} accessibilityRole="header" size="title" style={styles.title}>
        {t('royaumeBusinessProfile.writeTo', { businessName })}
      </AText>
      <FieldInput
        multiline
        autoFocus
        aria-label={placeholder}
        placeholder={placeholder}
        value={message}
        onChangeText={setMessage}
        editable={!busy}
        error={error}
      />
      <View style={styles.buttons}>
        <HeroButton
          label={t('royaumeBusinessProfile.send')}
          disabled={!message.trim()}
          loading={busy}
          onPress={submit}
        />
        <OutlineButton label={t('royaumeBusinessProfile.cancel')} onPress={close} />
      </View>
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  title: { marginBottom: 16 },
  buttons: { marginTop: 18, gap: 12 },
});
