/** Whether a file lies in the folder or deeper: no way out by "..", however it is written. */
export function isInsideFolder(fileUri: string, folderUri: string): boolean {
  try {
    const path = decodeURIComponent(fileUri);
    const folder = decodeURIComponent(folderUri).replace(/\/*$/, '/');
    return path.startsWith(folder) && !path.split(/[/\\]/).includes('..');
  } catch {
    return false;
  }
}
