import { useTranslation } from '@/i18n/I18nProvider';
import { OutlineButton } from '@/ui/buttons';
import { FieldError } from '@/ui/fields';

interface MissingProps {
  /** What the screen has asked the service. */
  of: readonly { error: string | null; ask: () => void }[];
}

/** Why something is missing, without which the main button may stay grey. One press asks again for all of it. */
export function Missing({ of: answers }: MissingProps) {
  const { t } = useTranslation();
  const missing = answers.filter(({ error }) => error !== null);
  if (missing.length === 0) return null;
  return (
    <>
      <FieldError>{missing[0]!.error}</FieldError>
      <OutlineButton
        label={t('common.retry')}
        onPress={() => {
          for (const { ask } of missing) ask();
        }}
        style={{ marginTop: 12 }}
      />
    </>
  );
}
