import { useState } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { downloadAttachment } from '@/api/attachments';
import type { InteractionMessage } from '@/api/conversations';
import { useTranslation } from '@/i18n/I18nProvider';
import { PagePreview } from '@/platform/pagePreview';
import { openReceivedPdf, readReceivedPage } from '@/platform/receivedFiles';
import { BackButton, HeaderRow } from '@/ui/header';
import { Layer } from '@/ui/Layer';
import { useOutcomeDialogs } from '@/ui/outcomeDialogs';
import { AubeScreen, usePhoneButtons } from '@/ui/screen';
import { useLatestAnswer } from '@/ui/showAnswer';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';

interface Page {
  name: string;
  /** Null until it has arrived. */
  html: string | null;
}

/** Opens the files of messages: a page within the app, a PDF with another application. */
export function useReceivedFiles() {
  const { t } = useTranslation();
  const { tellFailure } = useOutcomeDialogs();
  const show = useLatestAnswer();
  const [page, setPage] = useState<Page | null>(null);
  const close = () => setPage(null);

  const fail = () => {
    close();
    void tellFailure(t('interactionDetail.downloadFailedBody'));
  };
  const open = (message: InteractionMessage) => {
    const name = message.attachment_file_name || 'document.pdf';
    setPage({ name, html: null });
    show(
      receive(message, name),
      ({ uri, html }) => {
        if (html !== null) return setPage({ name, html });
        close();
        openReceivedPdf(uri).catch(fail);
      },
      fail,
    );
  };

  return {
    page,
    open,
    close: () => {
      // What is still on its way is no longer wanted.
      show(Promise.resolve(), () => {});
      close();
    },
  };
}

async function receive({ interaction_id, attachment_id }: InteractionMessage, name: string) {
  const uri = attachment_id && (await downloadAttachment(interaction_id, attachment_id, name));
  if (!uri) throw new Error(`${name} has not arrived.`);
  return { uri, html: await readReceivedPage(uri) };
}

/** A page that somebody sent, such as a receipt made in a browser: in a frame where it can do nothing. */
export function ReceivedPage({ page, onClose }: { page: Page | null; onClose: () => void }) {
  const { palette } = useAube();
  const buttons = usePhoneButtons();
  return (
    <Layer visible={page !== null} onBack={onClose}>
      <AubeScreen>
        <HeaderRow>
          <BackButton onPress={onClose} />
          <AText w={600} size="lead" numberOfLines={1} accessibilityRole="header" style={styles.name}>
            {page?.name}
          </AText>
        </HeaderRow>
        {page?.html ? (
          <View style={[styles.frame, { marginBottom: buttons + 16 }]}>
            <PagePreview title={page.name} html={page.html} />
          </View>
        ) : (
          <ActivityIndicator size="large" color={palette.brand} style={styles.waiting} />
        )}
      </AubeScreen>
    </Layer>
  );
}

const styles = StyleSheet.create({
  name: { flex: 1, marginLeft: 12 },
  waiting: { flex: 1 },
  frame: { flex: 1, margin: 16, borderRadius: 22, overflow: 'hidden', backgroundColor: '#FFFFFF' },
});
