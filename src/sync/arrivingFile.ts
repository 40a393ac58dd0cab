import { ANSWER_TIMEOUT_MS } from '@/api/timeLimit';
import type { ReplyFile } from '@/platform/replyFile';

/** In bytes. */
const PIECE_LENGTH = 64 * 1024;
const LOOK_EVERY_MS = 100;

/** What is left goes with the next start. */
function removeQuietly(file: ReplyFile): void {
  try {
    file.remove();
  } catch (error) {
    console.warn('[pullSync] fichier', error);
  }
}

/** The text of a reply that goes into a file, piece by piece while it arrives. The file is gone afterwards. */
export async function* arrivingFile(file: ReplyFile): AsyncGenerator<string> {
  const decoder = new TextDecoder();
  try {
    for (let silentMs = 0; silentMs < ANSWER_TIMEOUT_MS; ) {
      // Asked first: the last bytes may come in between.
      const isWhole = file.isWhole();
      const piece = file.read(PIECE_LENGTH);
      if (piece.length > 0) {
        silentMs = 0;
        yield decoder.decode(piece, { stream: true });
      } else if (isWhole) {
        yield decoder.decode();
        return;
      } else {
        await new Promise((resolve) => setTimeout(resolve, LOOK_EVERY_MS));
        silentMs += LOOK_EVERY_MS;
      }
    }
    // The phone should have told; a download that was given up never does.
    throw new Error('Nothing more has come into the file.');
  } finally {
    removeQuietly(file);
  }
}
