import { sharePdf } from './share';

const PDF_START = '%PDF';

export async function readReceivedPage(uri: string): Promise<string | null> {
  const text = await (await fetch(uri)).text();
  return text.startsWith(PDF_START) ? null : text;
}

/**
 * As a PDF whatever the sender called it: opened as a page, its scripts would run as the app's own and could read the
 * token.
 */
export async function openReceivedPdf(uri: string): Promise<void> {
  const bytes = await (await fetch(uri)).arrayBuffer();
  await sharePdf(URL.createObjectURL(new Blob([bytes], { type: 'application/pdf' })));
}
