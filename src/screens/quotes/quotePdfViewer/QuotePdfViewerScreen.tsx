/*
 * Shows a quote as a page built from HTML, with a button below that makes the PDF and shares it.
 * The quote comes whole in the route params. Preview and sharing run apart from each other: each
 * starts from the quote itself, and each has its own way to show a failure.
 */
import { useEffect, useState } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { useParams } from '@/navigation/useNavigation';
import { PagePreview } from '@/platform/pagePreview';
import { generateAndShareQuotePdf, generateQuoteHtml } from '@/services/documents/quotePdf';
import { BottomBar } from '@/ui/BottomBar';
import { HeroButton } from '@/ui/buttons';
import { AubeHeader } from '@/ui/header';
import { Notice } from '@/ui/notices';
import { AubeScreen } from '@/ui/screen';
import { showAnswer } from '@/ui/showAnswer';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { useSubmission } from '@/ui/useSubmission';

/** A quote as it goes on paper, before somebody takes it along. */
export function QuotePdfViewerScreen() {
  const { t } = useTranslation();
  const { palette } = useAube();
  const { quotePdfData: quote } = useParams<'QuotePdfViewer'>();
  // Null while the page is being built; an object whose html is null once building has failed. The
  // two must differ, or a failure would spin forever.
  const [page, setPage] = useState<{ html: string | null } | null>(null);
  const { busy, error, submit } = useSubmission();
  useEffect(() => {
    // Takes away the page of the previous quote, which would otherwise stay under the new number
    // until the new page is ready.
    setPage(null);
    return showAnswer(
      generateQuoteHtml(quote),
      (html) => setPage({ html }),
      () => setPage({ html: null }),
    );
  }, [quote]);
  return (
    <AubeScreen>
      <AubeHeader title={quote.quoteNumber} screen="QuotePdfViewer" />
      <View style={styles.preview}>
        {page === null && <ActivityIndicator size="large" color={palette.brand} />}
        {page &&
          (page.html ? (
            <PagePreview title={quote.quoteNumber} html={page.html} />
          ) : (
            <AText>{t('common.error')}</AText>
          ))}
      </View>
      {error && <Notice>{error}</Notice>}
      <BottomBar>
        <HeroButton
          label={t('boutique.downloadQuote')}
          loading={busy}
          onPress={() => submit(() => generateAndShareQuotePdf(quote))}
        />
      </BottomBar>
    </AubeScreen>
  );
}

const styles = StyleSheet.create({
  preview: {
    flex: 1,
    justifyContent: 'center',
    alignItems: 'center',
    margin: 20,
    borderRadius: 22,
    overflow: 'hidden',
    backgroundColor: '#FFFFFF',
  },
});
