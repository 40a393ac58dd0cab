import { printToFileAsync } from 'expo-print';

/** Width and height in points, 72 to the inch. */
export interface PaperSize {
  width: number;
  height: number;
}

/** Without it, Android enlarges the letters of a page by how large its reader has them, and they no longer fit the paper. */
export const AS_DESIGNED = 100;

/** Prints a web page to a PDF file and returns the file's address. */
export async function printToPdf(html: string, paper: PaperSize): Promise<{ uri: string }> {
  const { uri } = await printToFileAsync({ html, ...paper, textZoom: AS_DESIGNED });
  return { uri };
}
