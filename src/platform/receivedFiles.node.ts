/** There is nothing outside the app, so every file is a PDF that opens nowhere. */
export const readReceivedPage = async (_uri: string): Promise<string | null> => null;
export async function openReceivedPdf(_uri: string): Promise<void> {}
