/*
 * Fetches a reply into a temporary file while the caller reads the same file from its start. The
 * writing goes on in the background and leaves its end in `isWhole` or `failure`, which the caller
 * learns by asking. `remove` ends both sides and deletes the file.
 */
import { randomUUID } from 'node:crypto';
import {
  closeSync,
  existsSync,
  mkdirSync,
  openSync,
  readdirSync,
  readSync,
  rmdirSync,
  rmSync,
  writeSync,
} from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type * as phone from './replyFile';

/** Where the files lie, for tests to look at. */
export const REPLY_FOLDER = join(tmpdir(), `replies-${randomUUID()}`);
let files = 0;

export const receiveIntoFile: typeof phone.receiveIntoFile = (address, headers) => {
  mkdirSync(REPLY_FOLDER, { recursive: true });
  const path = join(REPLY_FOLDER, `${++files}`);
  // Opened for writing first, because that creates the file which the next line needs. Two handles
  // keep two positions, so reading never moves the place of writing.
  const output = openSync(path, 'w');
  const input = openSync(path, 'r');
  const line = new AbortController();
  let isWhole = false;
  let failure: unknown = null;
  const receive = async () => {
    const response = await fetch(address, { headers, signal: line.signal });
    // `fetch` also succeeds with an error status; thrown here, it becomes the failure that
    // `isWhole` reports.
    if (!response.ok) throw new Error(`HTTP ${response.status}`);
    for await (const part of response.body as unknown as AsyncIterable<Uint8Array>) writeSync(output, part);
  };
  receive()
    .then(
      () => {
        isWhole = true;
      },
      (error) => {
        failure = error;
      },
    )
    .finally(() => closeSync(output));
  return {
    read: (length) => {
      const bytes = new Uint8Array(length);
      return bytes.subarray(0, readSync(input, bytes));
    },
    isWhole: () => {
      if (failure) throw failure;
      return isWhole;
    },
    remove: () => {
      // Stops a fetch that is still running; its `finally` then closes the writing side.
      line.abort();
      closeSync(input);
      rmSync(path);
      if (readdirSync(REPLY_FOLDER).length === 0) rmdirSync(REPLY_FOLDER);
    },
  };
};

export const removeReplyFiles: typeof phone.removeReplyFiles = () => {
  // Looked up before the folder goes, since afterwards nothing would tell.
  const isUsed = existsSync(REPLY_FOLDER) && readdirSync(REPLY_FOLDER).length > 0;
  rmSync(REPLY_FOLDER, { recursive: true, force: true });
  return isUsed;
};
