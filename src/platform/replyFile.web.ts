import type * as phone from './replyFile';

/** What a page has not read yet waits at the service. */
export const receiveIntoFile: typeof phone.receiveIntoFile = () => null;
export const removeReplyFiles: typeof phone.removeReplyFiles = () => false;
