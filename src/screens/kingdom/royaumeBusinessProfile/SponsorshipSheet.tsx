/*
 * Explains what ending a sponsorship changes and carries it out after a press on the red button.
 * The request runs inside submit from useSubmission, which supplies the busy flag and the error
 * shown above the button. Success closes the sheet and then leaves the profile; a failure skips
 * both steps, so the user stays where the error can be read.
 */
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { disownGodchild } from '@/api/kingdom';
import { useTranslation } from '@/i18n/I18nProvider';
import { useNavigation } from '@/navigation/useNavigation';
import { BottomSheet } from '@/ui/BottomSheet';
import { OutlineButton } from '@/ui/buttons';
import { FieldError } from '@/ui/fields';
import { Press } from '@/ui/press';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { swatch } from '@/ui/tokens';
import { useSubmission } from '@/ui/useSubmission';
import { FigureRow } from '../FigureRow';

/**
 * memberId names the godchild to be disowned, while businessName only fills the texts.
 */
interface SponsorshipSheetProps {
  visible: boolean;
  businessName: string;
  memberId: string;
  onClose: () => void;
}

/** What ends with a sponsorship and what stays: the one place where it can be ended. */
export function SponsorshipSheet({ visible, businessName, memberId, onClose }: SponsorshipSheetProps) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const navigation = useNavigation();
  const { busy, error, submit, showError } = useSubmission();
  // Used by the keep button and by the sheet's own closing. The error is cleared first because the
  // component stays mounted and would show it again at the next opening.
  const close = () => {
    showError(null);
    onClose();
  };
  // The button is disabled while busy, so a second press cannot send the request twice.
  const end = () =>
    submit(async () => {
      const { success } = await disownGodchild(memberId);
      // A reply can arrive and still refuse. Throwing turns a false or missing success into a
      // failure, and nothing below this line runs.
      if (!success) throw new Error(t('royaumeBusinessProfile.notEnded'));
      onClose();
      // The user may have left the screen while the request was under way; going back then would
      // take them away from another screen.
      if (navigation.isFocused()) navigation.goBack();
    });
  return (
    <BottomSheet visible={visible} onClose={close}>
      <AText w={700} accessibilityRole="header" size="title">
        {t('royaumeBusinessProfile.manageTitle', { businessName })}
      </AText>
      <AText size="body" style={styles.text}>
        {t('royaumeBusinessProfile.endText', { businessName })}
      </AText>
      <View style={[styles.facts, { backgroundColor: palette.hairline }]}>
        <FigureRow
          label={t('royaumeBusinessProfile.account')}
          value={t('royaumeBusinessProfile.accountKept')}
        />
        <FigureRow
          label={t('royaumeBusinessProfile.earned')}
          value={t('royaumeBusinessProfile.earnedKept')}
        />
        <FigureRow
          label={t('royaumeBusinessProfile.future')}
          value={t('royaumeBusinessProfile.futureStopped')}
          color={palette.amber.accent}
        />
      </View>
      <AText size="detail" style={[styles.text, { color: palette.muted }]}>
        {t('royaumeBusinessProfile.endNote', { businessName })}
      </AText>
      <FieldError>{error}</FieldError>
      <Press
        label={t('royaumeBusinessProfile.end')}
        aria-busy={busy}
        disabled={busy}
        onPress={end}
        style={[styles.end, busy && styles.faded]}
      >
        {busy ? (
          <ActivityIndicator color="#FFFFFF" />
        ) : (
          <AText w={600} size="item" style={styles.endLabel}>
            {t('royaumeBusinessProfile.end')}
          </AText>
        )}
      </Press>
      <OutlineButton label={t('royaumeBusinessProfile.keep', { businessName })} onPress={close} />
    </BottomSheet>
  );
}

/**
 * The radius of 29 is half the minimum height of 58, which gives round ends. As that height is
 * only a minimum, the button keeps its size when the spinner replaces the label and can still grow
 * with a long one.
 */
const styles = StyleSheet.create({
  text: { marginTop: 10, lineHeight: 22 },
  facts: { marginTop: 16, borderRadius: 18, paddingHorizontal: 14, paddingVertical: 4 },
  end: {
    minHeight: 58,
    borderRadius: 29,
    marginTop: 18,
    marginBottom: 12,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: swatch.red[1],
  },
  endLabel: { color: '#FFFFFF', textAlign: 'center' },
  faded: { opacity: 0.6 },
});
