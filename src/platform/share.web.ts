export const canShareFiles = async (): Promise<boolean> => true;

/** Opens the document in a tab of its own, where it can be printed or sent on. */
export async function sharePdf(uri: string): Promise<void> {
  window.open(uri, '_blank', 'noopener');
}

export async function shareText(message: string): Promise<void> {
  if ('share' in navigator) await navigator.share({ text: message });
  else await (navigator as Navigator).clipboard.writeText(message);
}
