/** A browser prints only what it shows: the file is the page itself, to be printed from there. */
export const printToPdf = async (html: string): Promise<{ uri: string }> => ({
  uri: URL.createObjectURL(new Blob([html], { type: 'text/html' })),
});
