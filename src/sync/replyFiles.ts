import { removeReplyFiles } from '@/platform/replyFile';

let hasEnded = false;

/** Whether the app has ended over the file of a reply. Nobody knows what of. */
export const hasEndedOverReply = (): boolean => hasEnded;

/** Call it once, before anything else. */
export function tidyReplyFiles(): void {
  hasEnded = removeReplyFiles();
}
