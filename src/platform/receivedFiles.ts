import { File } from 'expo-file-system';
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

/** Hands a received PDF to another application. */
export const openReceivedPdf = (uri: string): Promise<void> => sharePdf(uri);
