/*
 * Hands PDF files and plain text to the phone's share sheet.
 */
import { isAvailableAsync, shareAsync } from 'expo-sharing';
import { Share } from 'react-native';

export const canShareFiles = (): Promise<boolean> => isAvailableAsync();

/** Ends when the share sheet has closed. */
export const sharePdf = (uri: string): Promise<void> =>
  shareAsync(uri, { mimeType: 'application/pdf', UTI: 'com.adobe.pdf' });

/**
 * Sent or dismissed, it ends alike: the result of `Share.share` is not passed on.
 */
export async function shareText(message: string): Promise<void> {
  await Share.share({ message });
}
