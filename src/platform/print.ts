import { printToFileAsync } from 'expo-print';

/** Width and height in points, 72 to the inch. */
export interface PaperSize {
  width: number;
  height: number;
}

/** Prints a web page to a PDF file and returns the file's address. */
export async function printToPdf(html: string, paper: PaperSize): Promise<{ uri: string }> {
  const { uri } = await printToFileAsync({ html, ...paper });
  return { uri };
}
