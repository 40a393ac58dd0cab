import { useTranslation } from '@/i18n/I18nProvider';
import {
  generateAndShareReceiptPdf,
  generateReceiptPdf,
  type ReceiptPdfInput,
} from '@/services/documents/receiptPdf';
import { friendlyError } from '@/ui/friendlyError';
import { useSubmission } from '@/ui/useSubmission';
import type { ShareToConversationParams } from './params/network';
import { useNavigation } from './useNavigation';

/** How one kind of document gets out of the phone. */
export interface DocumentKind<Content> {
  /** Prints it to a file, whose address it returns. */
  print: (content: Content) => Promise<{ uri: string }>;
  /** Prints it and opens the phone's share sheet; ends when that has closed. */
  share: (content: Content) => Promise<void>;
}

type Action = 'send' | 'share';
type FailedText = (detail: string, action: Action) => string;

const RECEIPT: DocumentKind<ReceiptPdfInput> = {
  print: generateReceiptPdf,
  share: generateAndShareReceiptPdf,
};

/** Sends a document into a conversation, or shares it through the phone: one at a time, with what went wrong. */
export function useDocument<Content>(
  { print, share }: DocumentKind<Content>,
  /** What to say when it could not be made or shared. */
  failedText: FailedText,
) {
  const navigation = useNavigation();
  const { busy, error, submit } = useSubmission();

  const attempt = async <Result>(action: Action, work: () => Promise<Result>): Promise<Result> => {
    try {
      return await work();
    } catch (failure) {
      throw new Error(failedText(friendlyError(failure), action));
    }
  };

  return {
    busy,
    error,
    /** The message's attachment is the document. */
    send: (content: Content, message: Omit<ShareToConversationParams, 'attachmentUri'>) =>
      submit(async () => {
        const { uri } = await attempt('send', () => print(content));
        if (navigation.isFocused()) {
          navigation.navigate('ShareToConversation', { ...message, attachmentUri: uri });
        }
      }),
    /** What follows waits for the share sheet to close. */
    share: (content: Content, then?: () => Promise<void> | void) =>
      submit(async () => {
        await attempt('share', () => share(content));
        await then?.();
      }),
  };
}

/** `useDocument` for all kinds of receipts. */
export function useReceiptDocument(failedText?: FailedText) {
  const { t } = useTranslation();
  return useDocument(RECEIPT, failedText ?? ((detail) => t('receipt.shareFailed', { detail })));
}
