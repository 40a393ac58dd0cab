import { printToPdf } from '@/platform/print';
import { getLogo } from './parts';
import { type QuotePdfData, quotePage } from './quotePage';
import { fileNameOf, shareDocument } from './shareDocument';

export type { QuotePdfData } from './quotePage';

const A4 = { width: 595, height: 842 };

export const generateQuoteHtml = async (quote: QuotePdfData): Promise<string> =>
  quotePage(quote, await getLogo(quote));

/** Prints a quote to a file, whose address it returns. */
export const generateQuotePdf = async (quote: QuotePdfData): Promise<{ uri: string }> =>
  printToPdf(await generateQuoteHtml(quote), A4);

/** Prints a quote and lets the user send it through the phone. Ends when the share sheet has closed. */
export async function generateAndShareQuotePdf(quote: QuotePdfData): Promise<void> {
  const { uri } = await generateQuotePdf(quote);
  await shareDocument(uri, fileNameOf('Devis', quote.quoteNumber));
}
