import { copyToCache } from '@/platform/files';
import { printToPdf } from '@/platform/print';
import { canShareFiles, sharePdf } from '@/platform/share';
import { getLogo } from './parts';
import { type ReceiptPdfInput, receiptPage, receiptPaper } from './receiptPage';

export type { ReceiptPdfInput } from './receiptPage';

/** Prints a receipt to a file, whose address it returns. */
export async function generateReceiptPdf(input: ReceiptPdfInput): Promise<{ uri: string }> {
  return printToPdf(receiptPage(input, await getLogo(input)), receiptPaper(input));
}

/** Prints a receipt and lets the user send it through the phone. Ends when the share sheet has closed. */
export async function generateAndShareReceiptPdf(input: ReceiptPdfInput): Promise<void> {
  const { uri } = await generateReceiptPdf(input);
  if (!(await canShareFiles())) {
    throw new Error("Le partage de fichiers n'est pas disponible sur cet appareil.");
  }
  await sharePdf(await copyToCache(uri, buildReceiptFileName(input.receiptNumber)));
}

export const buildReceiptFileName = (receiptNumber?: string): string =>
  `Recu-SORIMO-${(receiptNumber || 'SORIMO').replace(/[^A-Za-z0-9-]/g, '')}.pdf`;
