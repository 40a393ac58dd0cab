/*
 * Shows a pressable frame holding either the chosen picture or a prompt to add one. A press runs
 * the picker through the submit guard; a data URI goes up through onChange, and a problem becomes
 * a translated message under the frame. The picture belongs to the parent, while the busy flag and
 * the message are kept here.
 */
import { useState } from 'react';
import { Image, StyleSheet } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { FieldError, FormLabel } from '@/ui/fields';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { type ImageProblem, type ImageRules, pickImageAsDataUri } from '@/ui/pickImageAsDataUri';
import { Press } from '@/ui/press';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { useSubmitGuard } from '@/ui/useSubmitGuard';

/**
 * The aspect is width to height, so a picture of the full 1200 width is 900 high.
 */
const RULES: ImageRules = { aspect: [4, 3], maxWidth: 1200, maxLength: 1_500_000 };

/**
 * "satisfies" makes a new ImageProblem without a message a type error, and "as const" keeps the
 * keys literal for t.
 */
const REASONS = {
  permissionDenied: 'article.photoPermissionDenied',
  permissionBlocked: 'article.photoPermissionBlocked',
  pickerError: 'article.photoPickerError',
  copyError: 'article.photoCopyError',
  tooLarge: 'article.photoTooLarge',
} as const satisfies Record<ImageProblem, string>;

/** The picture of an offer. One that can't be taken leaves the earlier one. */
export function PictureField({
  picture,
  onChange,
}: {
  picture?: string;
  onChange: (picture: string) => void;
}) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const guard = useSubmitGuard();
  const [state, setState] = useState({ busy: false, problem: '' });

  const pick = async () => {
    // Starting afresh removes the message of an earlier attempt while the next one runs.
    setState({ busy: true, problem: '' });
    // What is left after the two named fields is handed to t as the values for the message.
    const { dataUri, errorKey, ...problem } = await pickImageAsDataUri(RULES);
    if (dataUri) onChange(dataUri);
    // With neither a data URI nor an errorKey, the parent is not called and no message appears.
    setState({ busy: false, problem: errorKey ? t(REASONS[errorKey], problem) : '' });
  };

  return (
    <>
      <FormLabel>{t('pickImage.addButton')}</FormLabel>
      <Press
        label={t('pickImage.addButton')}
        disabled={state.busy}
        aria-busy={state.busy}
        onPress={() => guard(pick)}
        style={[styles.frame, { borderColor: palette.border, backgroundColor: palette.white }]}
      >
        {picture ? (
          <Image source={{ uri: picture }} resizeMethod="resize" style={styles.picture} />
        ) : (
          <>
            <Icon d={icons.picture} color={palette.muted} size={28} />
            <AText w={600} size="body">
              {t(state.busy ? 'pickImage.saving' : 'pickImage.addButton')}
            </AText>
            <AText size="caption" style={{ color: palette.muted, marginHorizontal: 12, textAlign: 'center' }}>
              {t('pickImage.formatHint')}
            </AText>
          </>
        )}
      </Press>
      <FieldError>{state.problem}</FieldError>
    </>
  );
}

const styles = StyleSheet.create({
  frame: {
    height: 120,
    borderRadius: 16,
    borderWidth: 1.5,
    overflow: 'hidden',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 4,
  },
  picture: { width: '100%', height: 120 },
});
