import { File } from 'expo-file-system';
import { startActivityAsync } from 'expo-intent-launcher';
import { sharePdf } from './share';

const PDF_START = '%PDF';

/** The page that a received file is, such as a receipt sent from a browser; null for a PDF. */
export async function readReceivedPage(uri: string): Promise<string | null> {
  const file = new File(uri);
  const handle = file.open();
  const start = handle.readBytes(PDF_START.length);
  handle.close();
  return String.fromCharCode(...start) === PDF_START ? null : file.text();
}

const GRANT_READ_URI_PERMISSION = 1;

/** Shows a received PDF in the phone's viewer; without one, or on another system, the share sheet offers what there is. */
export async function openReceivedPdf(uri: string): Promise<void> {
  try {
    await startActivityAsync('android.intent.action.VIEW', {
      data: new File(uri).contentUri,
      type: 'application/pdf',
      flags: GRANT_READ_URI_PERMISSION,
    });
  } catch {
    await sharePdf(uri);
  }
}
