import { existsSync, readdirSync } from 'node:fs';
import { API_BASE_URL } from '@/api/config';
import type { ReplyFile } from '@/platform/replyFile';
import { REPLY_FOLDER, receiveIntoFile } from '@/platform/replyFile.node';
import { withScriptedServer } from '../../tests/support/scriptedServer';
import type { PulledEntities } from './applyRows';
import { receiveEverything, tidyReplyFiles } from './receiveRecords';

/** Every byte that has been read. */
let mockRead = 0;
let mockFile: ReplyFile;
jest.mock('@/platform/replyFile', () => {
  const real = jest.requireActual('@/platform/replyFile');
  const receiveIntoFile = (...asked: string[]) => {
    mockFile = real.receiveIntoFile(...asked);
    const read = (length: number) => {
      const piece = mockFile.read(length);
      mockRead += piece.length;
      return piece;
    };
    return { ...mockFile, read };
  };
  return { ...real, receiveIntoFile };
});

const server = withScriptedServer();
const RECORDS = 20_000;

async function* manyRecords() {
  yield '{"success":true,"entities":{"ARTICLE":[{"id":"first"}';
  for (let index = 0; index < RECORDS; index++) yield `,{"id":"${index}","name":"${'é'.repeat(500)}"}`;
  yield ']}}';
}

test('while the records of a long reply are stored, the rest waits in its file', async () => {
  server.answer = () => ({ body: manyRecords() });
  let stored = 0;
  let count = 0;
  let mostHeld = 0;
  const take = async ({ ARTICLE = [] }: PulledEntities) => {
    while (!mockFile.isWhole()) await new Promise((resolve) => setTimeout(resolve, 10));
    mostHeld = Math.max(mostHeld, mockRead - stored);
    stored += Buffer.byteLength(JSON.stringify(ARTICLE));
    count += ARTICLE.length;
  };
  const { lastRecords } = await receiveEverything('/sync/pull', 'token', take, () => {});
  expect(count + lastRecords.ARTICLE!.length).toBe(RECORDS + 1);
  expect(mockRead).toBeGreaterThan(20_000_000);
  expect(mostHeld).toBeLessThan(1_500_000);
  expect(existsSync(REPLY_FOLDER)).toBe(false);
});

test('what an app that was ended has left of a reply goes with its next start, which asks without a file', async () => {
  receiveIntoFile(API_BASE_URL, {});
  expect(readdirSync(REPLY_FOLDER)).toHaveLength(1);
  tidyReplyFiles();
  expect(existsSync(REPLY_FOLDER)).toBe(false);
  await receiveEverything(
    '/sync/pull',
    'token',
    async () => {},
    () => {},
  );
  expect(existsSync(REPLY_FOLDER)).toBe(false);
});
