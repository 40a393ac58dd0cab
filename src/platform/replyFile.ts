import { Directory, File, FileMode, Paths } from 'expo-file-system';

/** A reply on its way into a file of its own. */
export interface ReplyFile {
  /** What has come and was not read yet, up to so many bytes. */
  read(length: number): Uint8Array;
  /** Whether everything has come. Throws when the rest will not. */
  isWhole(): boolean;
  /** Also gives up what has not come yet. */
  remove(): void;
}

const folder = () => new Directory(Paths.cache, 'replies');
let files = 0;

/**
 * Asks for a reply that may be too long for the phone's memory: Android hands over what arrives, however much is still to
 * be read. Null where replies wait by themselves. Any failure, also of the service, ends the file alone.
 */
export function receiveIntoFile(address: string, headers: Record<string, string>): ReplyFile | null {
  const file = new File(folder(), `${++files}`);
  file.create({ intermediates: true, overwrite: true });
  const handle = file.open(FileMode.ReadOnly);
  // `downloadFileAsync` would give up after 10 s of silence.
  const task = File.createDownloadTask(address, file, { headers });
  let isWhole = false;
  let failure: unknown = null;
  task.downloadAsync().then(
    () => {
      isWhole = true;
    },
    (error) => {
      failure = error ?? new Error('The download has failed.');
    },
  );
  return {
    read: (length) => handle.readBytes(length),
    isWhole: () => {
      if (failure) throw failure;
      return isWhole;
    },
    remove: () => {
      task.cancel();
      handle.close();
      file.delete();
    },
  };
}

/** Removes those of an earlier start: an app may end at any moment. Gives whether there were any. */
export function removeReplyFiles(): boolean {
  try {
    if (!folder().exists) return false;
    const isUsed = folder().list().length > 0;
    folder().delete();
    return isUsed;
  } catch (error) {
    console.warn('[replyFile]', error);
    return true;
  }
}
