import { arrivingText } from '@/api/replyBody';
import type { PulledEntities } from './applyRows';
import { openRecordReader, withoutTakenOut } from './recordReader';
import { requestSync, type SyncReply } from './request';
import { letOthersWork } from './shortTurns';

/** So much text is stored at once, more than a thousand rows: every commit waits for the phone's storage. */
const BATCH_LENGTH = 500_000;

const PART_LENGTH = 50_000;

export interface ReceivedRecords {
  reply: SyncReply;
  /** Those that `take` has not got. A refused reply has none. */
  lastRecords: PulledEntities;
}

/** Asks for records and hands them on while the reply still arrives. Throws when the rest does not come. */
export async function receiveRecords(
  path: string,
  token: string,
  take: (records: PulledEntities) => Promise<void>,
): Promise<ReceivedRecords> {
  let batch: PulledEntities = {};
  const reply = await requestSync(path, token, {}, async (response) => {
    const reader = openRecordReader();
    let length = 0;
    for await (const part of inSmallParts(arrivingText(response))) {
      addTo(batch, reader.read(part));
      length += part.length;
      // Before the service has said that these are its records, nothing is stored.
      if (length < BATCH_LENGTH || !response.ok || !reader.isAccepted()) continue;
      const full = batch;
      batch = {};
      length = 0;
      await take(full);
    }
    return reader.rest();
  });
  // What stands among the records and is none is still to be reported.
  addTo(batch, withoutTakenOut(reply.body.entities));
  return { reply, lastRecords: batch };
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
