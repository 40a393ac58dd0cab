import { API_BASE_URL } from '@/api/config';
import { arrivingText } from '@/api/replyBody';
import { receiveIntoFile, removeReplyFiles } from '@/platform/replyFile';
import type { PulledEntities } from './applyRows';
import { arrivingFile } from './arrivingFile';
import { openRecordReader, withoutTakenOut } from './recordReader';
import { requestSync, type SyncReply, toSyncReply } from './request';
import { letOthersWork } from './shortTurns';

/** So much text is stored at once, more than a thousand rows: every commit waits for the phone's storage. */
const BATCH_LENGTH = 500_000;

const PART_LENGTH = 50_000;

export interface ReceivedRecords {
  reply: SyncReply;
  /** Those that `take` has not got. A refused reply has none. */
  lastRecords: PulledEntities;
}

type Take = (records: PulledEntities) => Promise<void>;

/** Asks for records and hands them on while the reply still arrives. Throws when the rest does not come. */
export async function receiveRecords(path: string, token: string, take: Take): Promise<ReceivedRecords> {
  let lastRecords: PulledEntities = {};
  const reply = await requestSync(path, token, {}, async (response) => {
    const { rest, last } = await takeRecords(arrivingText(response), response.ok ? take : null);
    lastRecords = last;
    return rest;
  });
  return withStrangers({ reply, lastRecords });
}

/**
 * The same for more records than the phone's memory may hold: what arrives waits in a file. Should anything fail about
 * that, all are asked for again without one, which also tells why a service refuses. `beginAnew` is called before.
 */
export async function receiveEverything(
  path: string,
  token: string,
  take: Take,
  beginAnew: () => void,
): Promise<ReceivedRecords> {
  const received = hasEndedOver ? null : await receiveByFile(path, token, take);
  if (received) return received;
  beginAnew();
  return receiveRecords(path, token, take);
}

let hasEndedOver = false;

/**
 * Call it once, before anything else. Where the app has ended over the file of a reply, nobody knows what of: until the
 * next start, replies then come without one.
 */
export function tidyReplyFiles(): void {
  hasEndedOver = removeReplyFiles();
}

async function receiveByFile(path: string, token: string, take: Take): Promise<ReceivedRecords | null> {
  try {
    const file = receiveIntoFile(API_BASE_URL + path, { Authorization: `Bearer ${token}` });
    if (!file) return null;
    const { rest, last } = await takeRecords(arrivingFile(file), take);
    const reply = toSyncReply({ status: 200, ok: true }, rest);
    return reply.accepted ? withStrangers({ reply, lastRecords: last }) : null;
  } catch (error) {
    console.warn('[pullSync] sans fichier', error);
    return null;
  }
}

/** Hands on the records of a text while it arrives. Gives the last ones, and the text without any. */
async function takeRecords(
  texts: AsyncGenerator<string>,
  take: Take | null,
): Promise<{ rest: string; last: PulledEntities }> {
  const reader = openRecordReader();
  let batch: PulledEntities = {};
  let length = 0;
  for await (const part of inSmallParts(texts)) {
    addTo(batch, reader.read(part));
    length += part.length;
    // Before the service has said that these are its records, nothing is stored.
    if (length < BATCH_LENGTH || !take || !reader.isAccepted()) continue;
    const full = batch;
    batch = {};
    length = 0;
    await take(full);
  }
  return { rest: reader.rest(), last: batch };
}

/** What stands among the records and is none is still to be reported. */
function withStrangers(received: ReceivedRecords): ReceivedRecords {
  addTo(received.lastRecords, withoutTakenOut(received.reply.body.entities));
  return received;
}

/** Touches and drawing wait no longer for the reading. To let them in costs a browser 4 ms each time. */
const PAUSE_EVERY_MS = 15;

/** A platform may give a lot of text at once: reading all of it in one go would hold up every touch. */
async function* inSmallParts(texts: AsyncGenerator<string>): AsyncGenerator<string> {
  let pausedAt = performance.now();
  for await (const text of texts) {
    for (let start = 0; start < text.length; start += PART_LENGTH) {
      if (performance.now() - pausedAt > PAUSE_EVERY_MS) {
        await letOthersWork();
        pausedAt = performance.now();
      }
      yield text.slice(start, start + PART_LENGTH);
    }
  }
}

function addTo(batch: PulledEntities, more: PulledEntities): void {
  for (const [type, rows] of Object.entries(more)) {
    if (!Object.hasOwn(batch, type)) batch[type] = [];
    for (const row of rows) batch[type]!.push(row);
  }
}
