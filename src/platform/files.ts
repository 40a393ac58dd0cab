import { File, Paths } from 'expo-file-system';
import { isInsideFolder } from './filePaths';

/** The content of a file that the app itself keeps, as base64; null for any other file of the phone. */
export async function readOwnFile(uri: string): Promise<string | null> {
  const isOwn = [Paths.document, Paths.cache].some((folder) => isInsideFolder(uri, folder.uri));
  return isOwn ? new File(uri).base64() : null;
}

/**
 * Fetches a file into the app's cache, where a later one of the same name replaces it. Returns its address; it throws
 * when the server does not give the file.
 */
export async function downloadFile(
  address: string,
  name: string,
  headers: Record<string, string>,
): Promise<string> {
  const file = new File(Paths.cache, name);
  // `downloadFileAsync` would give up after 10 s of silence.
  await File.createDownloadTask(address, file, { headers }).downloadAsync();
  return file.uri;
}

/** Copies a file under the given name, for those it is shared with to see. Returns the copy's address. */
export async function copyToCache(uri: string, name: string): Promise<string> {
  const copy = new File(Paths.cache, name);
  await new File(uri).copy(copy, { overwrite: true });
  return copy.uri;
}
