import { printToPdf } from '@/platform/print';
import { getLogo } from './parts';
import { type ReceiptPdfInput, receiptPage, receiptPaper } from './receiptPage';
import { fileNameOf, shareDocument } from './shareDocument';

export type { ReceiptPdfInput } from './receiptPage';

/** Prints a receipt to a file, whose address it returns. */
export async function generateReceiptPdf(input: ReceiptPdfInput): Promise<{ uri: string }> {
  return printToPdf(receiptPage(input, await getLogo(input)), receiptPaper(input));
}

/** Prints a receipt and lets the user send it through the phone. Ends when the share sheet has closed. */
export async function generateAndShareReceiptPdf(input: ReceiptPdfInput): Promise<void> {
  const { uri } = await generateReceiptPdf(input);
  await shareDocument(uri, buildReceiptFileName(input.receiptNumber));
}

export const buildReceiptFileName = (receiptNumber?: string): string => fileNameOf('Recu', receiptNumber);
