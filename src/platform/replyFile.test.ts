/*
 * Runs the phone's reply file against real files in a temporary folder, with a download that the
 * test moves along by hand. A test appends to the file as if bytes had arrived, then calls `end`
 * or `fail` on `mockDownload` to settle the download.
 */
import {
  appendFileSync,
  closeSync,
  existsSync,
  mkdirSync,
  openSync,
  readdirSync,
  readSync,
  rmSync,
} from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';

/** The phone's files on this machine, with a download that the test carries out. */
const mockCache = join(tmpdir(), `cache-${process.pid}`);
/**
 * `downloadAsync` puts its own `end`, `fail` and `path` here, so they are of use only after
 * `receiveIntoFile` was called.
 */
const mockDownload = { end: () => {}, fail: (_: Error) => {}, path: '' };
/**
 * Stands for both `File` and `Directory`; a part may be another path, as a file is made from its
 * folder and a name.
 */
class MockPath {
  path: string;
  constructor(...parts: (string | MockPath)[]) {
    this.path = join(...parts.map((part) => (typeof part === 'string' ? part : part.path)));
  }
  get exists() {
    return existsSync(this.path);
  }
  list = () => readdirSync(this.path);
  delete = () => rmSync(this.path, { recursive: true });
  create = () => {
    mkdirSync(join(this.path, '..'), { recursive: true });
    closeSync(openSync(this.path, 'w'));
  };
  open() {
    const handle = openSync(this.path, 'r');
    const readBytes = (length: number) => {
      const bytes = new Uint8Array(length);
      // Cut to what was really read, so the end of the file gives an empty array and not zeros.
      return bytes.subarray(0, readSync(handle, bytes));
    };
    return { readBytes, close: () => closeSync(handle) };
  }
  static createDownloadTask = (_address: string, { path }: MockPath) => ({
    downloadAsync: () =>
      new Promise<void>((end, fail) => {
        Object.assign(mockDownload, { end, fail, path });
      }),
    // A download that is given up half-way never ends.
    cancel: () => {},
  });
}
jest.mock('expo-file-system', () => ({
  Directory: MockPath,
  File: MockPath,
  FileMode: {},
  Paths: { cache: mockCache },
}));

/**
 * `requireActual` passes over a mock of the module, and the ending names the phone's file itself.
 */
const { receiveIntoFile, removeReplyFiles } =
  jest.requireActual<typeof import('./replyFile')>('./replyFile.ts');
const text = (bytes: Uint8Array) => Buffer.from(bytes).toString();

test('a reply is read while it arrives, and leaves no file', async () => {
  const file = receiveIntoFile('http://here', {})!;
  expect(text(file.read(9))).toBe('');
  appendFileSync(mockDownload.path, 'half ');
  expect([text(file.read(9)), file.isWhole()]).toEqual(['half ', false]);
  appendFileSync(mockDownload.path, 'whole');
  mockDownload.end();
  // Lets the handler in `receiveIntoFile` run, which notes the end; before that, `isWhole` would
  // still be false.
  await Promise.resolve();
  expect([file.isWhole(), text(file.read(2)), text(file.read(9)), text(file.read(9))]).toEqual([
    true,
    'wh',
    'ole',
    '',
  ]);
  file.remove();
  expect(removeReplyFiles()).toBe(false);
});

test('a download that fails says so; one that the app has left is found at the next start', async () => {
  const file = receiveIntoFile('http://here', {})!;
  mockDownload.fail(new Error('HTTP 403'));
  await Promise.resolve();
  expect(file.isWhole).toThrow('HTTP 403');
  // The file was not removed after its failure, so it counts as one that was left behind.
  expect(removeReplyFiles()).toBe(true);
  expect(existsSync(mockDownload.path)).toBe(false);
});
