import { useTranslation } from '@/i18n/I18nProvider';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';

/** What a list without entries says. */
export function EmptyList({ children }: { children: string }) {
  const { palette } = useAube();
  return (
    <AText
      size="body"
      style={{
        marginTop: 28,
        marginHorizontal: 36,
        lineHeight: 23,
        textAlign: 'center',
        color: palette.muted,
      }}
    >
      {children}
    </AText>
  );
}

/** What a search says that found nothing. */
export function NoResults({ query }: { query: string }) {
  const { t } = useTranslation();
  return <EmptyList>{t('common.noResults', { query: query.trim() })}</EmptyList>;
}
