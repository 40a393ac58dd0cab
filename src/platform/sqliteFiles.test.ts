import {
  copyFileSync,
  existsSync,
  mkdtempSync,
  readFileSync,
  rmSync,
  truncateSync,
  writeFileSync,
} from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { isDamage } from '@/db/connection';
import { keepSqliteIn } from './sqlite.node';

const mockFolder = mkdtempSync(join(tmpdir(), 'notes-'));
class MockFile {
  path: string;
  constructor(_folder: string, name: string) {
    this.path = join(mockFolder, name);
  }
  get exists() {
    return existsSync(this.path);
  }
  delete = () => rmSync(this.path);
}
jest.mock('expo-file-system', () => ({ File: MockFile }));
jest.mock('expo-sqlite', () => ({ defaultDatabaseDirectory: mockFolder }));
jest.mock('./sqlite', () => jest.requireActual('./sqlite.node.ts'));

const { readFilesNote, writeFilesNote } =
  jest.requireActual<typeof import('./sqliteFiles')>('./sqliteFiles.ts');

const [first, second] = ['sorimo-files.db', 'sorimo-files-2.db'].map((name) => {
  const path = join(mockFolder, name);
  keepSqliteIn(name, path);
  return path;
}) as [string, string];
const NOTE = JSON.stringify({ current: 'sorimo-new.db', kept: 'sorimo.db' });

const DAMAGES: Record<string, (path: string) => void> = {
  'is gone': rmSync,
  'was emptied': truncateSync,
  'has lost its end': (path) => truncateSync(path, 5000),
  'holds something else': (path) => writeFileSync(path, 'x'.repeat(8192)),
};

afterAll(() => rmSync(mockFolder, { recursive: true }));

test('a phone that needed no rescue has no note, and gets no file', async () => {
  expect(await readFilesNote()).toBeNull();
  expect([existsSync(first), existsSync(second)]).toEqual([false, false]);
});

test.each(Object.entries(DAMAGES))('a copy that %s is made anew from the other', async (_, damage) => {
  await writeFilesNote(NOTE);
  for (const copy of [first, second, first]) {
    damage(copy);
    expect(await readFilesNote()).toBe(NOTE);
  }
});

test.each([
  ['holds something else', DAMAGES['holds something else']!],
  [
    'has a spoilt letter',
    (path: string) => writeFileSync(path, readFileSync(path, 'latin1').replace('{"', '?"'), 'latin1'),
  ],
])('when each copy %s, the note is not taken for missing but for damaged', async (_, damage) => {
  await writeFilesNote(NOTE);
  for (const copy of [first, second]) damage(copy);
  expect(isDamage(await readFilesNote().catch((error) => error))).toBe(true);
});

test('when the app ends between the copies, the newer one counts from then on', async () => {
  for (const copy of [first, second]) rmSync(copy);
  await writeFilesNote('{"current":"sorimo.db"}');
  const old = join(mockFolder, 'old');
  copyFileSync(second, old);
  await writeFilesNote(NOTE);
  copyFileSync(old, second);
  expect(await readFilesNote()).toBe(NOTE);
  rmSync(first);
  expect(await readFilesNote()).toBe(NOTE);
});
