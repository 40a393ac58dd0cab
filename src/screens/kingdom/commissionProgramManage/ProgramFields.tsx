/*
 * Draws the name and rate fields, both for a new program and for the sheet that edits one. It
 * keeps no state: the values come from `form`, and each change goes back through `form.change`, so
 * the owner of the form decides when they are saved or reset.
 */
import { useTranslation } from '@/i18n/I18nProvider';
import { Field } from '@/ui/fields';
import { GlassCard } from '@/ui/screen';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { type ProgramForm, useMaySetRate } from './usePrograms';

/** The name and the rate of a program, with what is wrong with them. */
export function ProgramFields({ form, hint }: { form: ProgramForm; hint?: string }) {
  const { t } = useTranslation();
  const maySetRate = useMaySetRate();
  // Whoever may not set the rate reads why it is locked, in place of the hint. With the right but
  // no hint, as in the edit sheet, the line is left out.
  const under = maySetRate ? hint : t('commissionProgram.onlyOwner');
  const { palette } = useAube();
  return (
    <GlassCard style={{ gap: 10 }}>
      <Field
        label={t('commissionProgram.nameLabel')}
        placeholder={t('commissionProgram.namePlaceholder')}
        value={form.name}
        onChangeText={(name) => form.change({ name })}
      />
      <Field
        label={t('commissionProgram.rateLabel')}
        selectTextOnFocus
        editable={maySetRate}
        keyboardType="decimal-pad"
        value={form.rate}
        onChangeText={(rate) => form.change({ rate })}
        error={form.error}
      />
      {under && (
        <AText size="detail" style={{ color: palette.muted }}>
          {under}
        </AText>
      )}
    </GlassCard>
  );
}
