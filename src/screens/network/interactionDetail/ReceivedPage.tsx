import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { downloadAttachment } from '@/api/attachments';
import type { InteractionMessage } from '@/api/conversations';
import { useTranslation } from '@/i18n/I18nProvider';
import { PagePreview } from '@/platform/pagePreview';
import { openReceivedPdf, readReceivedPage } from '@/platform/receivedFiles';
import { BackButton, HeaderRow } from '@/ui/header';
import { Layer } from '@/ui/Layer';
import { useOutcomeDialogs } from '@/ui/outcomeDialogs';
import { AubeScreen } from '@/ui/screen';
import { AText } from '@/ui/text';
import { useSubmitGuard } from '@/ui/useSubmitGuard';

interface Page {
  name: string;
  html: string;
}

/** Opens the files of messages: a PDF with another application, a page within the app. */
export function useReceivedFiles() {
  const { t } = useTranslation();
  const { tellFailure } = useOutcomeDialogs();
  const guard = useSubmitGuard();
  const [page, setPage] = useState<Page | null>(null);

  const open = ({ interaction_id, attachment_id, attachment_file_name }: InteractionMessage) =>
    guard(async () => {
      if (!attachment_id) return;
      const name = attachment_file_name || 'document.pdf';
      const uri = await downloadAttachment(interaction_id, attachment_id, name);
      try {
        if (!uri) throw new Error(name);
        const html = await readReceivedPage(uri);
        if (html === null) await openReceivedPdf(uri);
        else setPage({ name, html });
      } catch {
        await tellFailure(t('interactionDetail.downloadFailedBody'));
      }
    });

  return { page, open, close: () => setPage(null) };
}

/** A page that somebody sent, such as a receipt made in a browser: in a frame where it can do nothing. */
export function ReceivedPage({ page, onClose }: { page: Page | null; onClose: () => void }) {
  return (
    <Layer visible={page !== null} onBack={onClose}>
      <AubeScreen>
        <HeaderRow>
          <BackButton onPress={onClose} />
          <AText w={600} size="lead" numberOfLines={1} accessibilityRole="header" style={styles.name}>
            {page?.name}
          </AText>
        </HeaderRow>
        <View style={styles.frame}>{page && <PagePreview title={page.name} html={page.html} />}</View>
      </AubeScreen>
    </Layer>
  );
}

const styles = StyleSheet.create({
  name: { flex: 1, marginLeft: 12 },
  frame: { flex: 1, margin: 16, borderRadius: 22, overflow: 'hidden', backgroundColor: '#FFFFFF' },
});
