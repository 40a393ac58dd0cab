/*
 * Shows a bottom sheet for typing a message, driven by the object that useContactRequest returns.
 * It stands open while that object has a target; the cancel button and the sheet's own onClose
 * both call its close, and the send button calls its send. Draft and busy flag live in the hook,
 * so the one thing kept here is the last target, for the title.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { BottomSheet } from '@/ui/BottomSheet';
import { HeroButton, OutlineButton } from '@/ui/buttons';
import { FieldInput } from '@/ui/fields';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import type { useContactRequest } from './useContactRequest';

/** Where the first message to somebody is typed. */
export function WriteSheet({ request }: { request: ReturnType<typeof useContactRequest> }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const { target, message, busy } = request;
  // The sheet keeps its title while it goes down.
  const [last, setLast] = useState(target);
  // Set while rendering, so React renders again with the new value before it shows anything; the
  // comparison keeps this from looping. A null target isn't copied, which is why the title can
  // still fall back to the last name.
  if (target && target !== last) setLast(target);
  return (
    <BottomSheet visible={target !== null} onClose={request.close}>
      <AText w={700} accessibilityRole="header" size="title">
        {t('contactsSorimo.writeToModalTitle', { name: (target ?? last)?.name ?? '' })}
      </AText>
      <AText size="message" style={[styles.subtitle, { color: palette.muted }]}>
        {t('contactsSorimo.writeToModalSubtitle')}
      </AText>
      <FieldInput
        aria-label={t('contactsSorimo.messagePlaceholder')}
        placeholder={t('contactsSorimo.messagePlaceholder')}
        value={message}
        onChangeText={request.setMessage}
        editable={!busy}
        multiline
        autoFocus
      />
      <View style={styles.buttons}>
        <OutlineButton label={t('contactsSorimo.cancelButton')} onPress={request.close} style={{ flex: 1 }} />
        <HeroButton
          label={t('receipt.send')}
          disabled={!message.trim()}
          loading={busy}
          onPress={request.send}
          style={{ flex: 1 }}
        />
      </View>
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  subtitle: { marginTop: 6, marginBottom: 16 },
  buttons: { flexDirection: 'row', alignItems: 'center', gap: 12, marginTop: 18 },
});
