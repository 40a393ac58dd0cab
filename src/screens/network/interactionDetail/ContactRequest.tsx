import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { BottomBar } from '@/ui/BottomBar';
import { HeroButton, OutlineButton } from '@/ui/buttons';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';

interface ContactRequestProps {
  busy: boolean;
  onAnswer: (accept: boolean) => void;
}

/** Somebody new wants to talk. */
export function ContactRequest({ busy, onAnswer }: ContactRequestProps) {
  const { t } = useTranslation();
  return (
    <BottomBar>
      <AText w={600} size="lead" style={{ textAlign: 'center' }}>
        {t('interactionDetail.acceptConversationQuestion')}
      </AText>
      <View style={styles.buttons}>
        <OutlineButton
          label={t('interactionDetail.declineButton')}
          disabled={busy}
          onPress={() => onAnswer(false)}
          style={styles.button}
        />
        <HeroButton
          label={t('interactionDetail.acceptButton')}
          loading={busy}
          onPress={() => onAnswer(true)}
          style={styles.button}
        />
      </View>
    </BottomBar>
  );
}

/** The other side has not answered yet. */
export function WaitingForAcceptance() {
  const { t } = useTranslation();
  const { palette } = useAube();
  return (
    <BottomBar>
      <AText size="message" style={{ paddingVertical: 12, textAlign: 'center', color: palette.muted }}>
        {t('interactionDetail.waitingForAcceptance')}
      </AText>
    </BottomBar>
  );
}

const styles = StyleSheet.create({
  buttons: { flexDirection: 'row', alignItems: 'center', gap: 12, marginTop: 12 },
  button: { flex: 1 },
});
