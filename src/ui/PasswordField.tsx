import { type ComponentProps, useState } from 'react';
import { StyleSheet } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { Field, FieldInput } from './fields';
import { Icon } from './icon';
import { icons } from './icons';
import { Press } from './press';
import { useAube } from './theme';

/** Whether a password shows as dots. The fields of a new password and of its repetition share one. */
export function usePasswordMask() {
  const [masked, setMasked] = useState(true);
  return { masked, toggle: () => setMasked(!masked) };
}

interface PasswordFieldProps extends Omit<ComponentProps<typeof Field>, 'label' | 'end'> {
  /** Without it the placeholder names the field. */
  label?: string;
  mask?: ReturnType<typeof usePasswordMask>;
}

/** A password, with the eye that shows what was typed. */
export function PasswordField({ label, mask, ...field }: PasswordFieldProps) {
  const { palette } = useAube();
  const { t } = useTranslation();
  const own = usePasswordMask();
  const { masked, toggle } = mask ?? own;
  const input = {
    secureTextEntry: masked,
    autoCapitalize: 'none',
    autoCorrect: false,
    ...field,
    end: (
      <Press
        label={t(masked ? 'passwordField.show' : 'passwordField.hide')}
        onPress={toggle}
        hitSlop={4}
        style={styles.eye}
      >
        <Icon d={masked ? icons.eye : icons.eyeOff} color={palette.muted} size={22} />
      </Press>
    ),
  } as const;
  return label ? (
    <Field label={label} {...input} />
  ) : (
    <FieldInput aria-label={field.placeholder} {...input} />
  );
}

const styles = StyleSheet.create({
  eye: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
});
