/** A page can read only the files that it has made itself, such as a printed receipt. */
export async function readOwnFile(uri: string): Promise<string | null> {
  if (!uri.startsWith('blob:')) return null;
  const bytes = new Uint8Array(await (await fetch(uri)).arrayBuffer());
  const parts: string[] = [];
  for (let start = 0; start < bytes.length; start += PART) {
    parts.push(String.fromCharCode(...bytes.subarray(start, start + PART)));
  }
  return btoa(parts.join(''));
}

/** As many bytes as a function takes arguments at once. */
const PART = 0x8000;

/** Keeps the file for as long as the page is open; its name plays no part. */
export async function downloadFile(
  address: string,
  _name: string,
  headers: Record<string, string>,
): Promise<string> {
  const response = await fetch(address, { headers });
  if (response.status !== 200) throw new Error(`Status ${response.status}`);
  return URL.createObjectURL(await response.blob());
}

/** Nor does it keep any: the document stays where it is. */
export const copyToCache = async (uri: string): Promise<string> => uri;
