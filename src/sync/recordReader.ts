import { parseJson } from '@/api/replies';
import type { PulledEntities } from './applyRows';

export interface RecordReader {
  /** Takes the next part of the text and returns the records that are complete by now, by type. */
  read(part: string): PulledEntities;
  /** The text without its records, for what else the reply says. */
  rest(): string;
  /** Whether the reply has said already that it is one of the service, and no refusal. */
  isAccepted(): boolean;
}

/** A record lies in the object "entities", in the list of its type. */
const RECORD_DEPTH = 4;
const LAST_NAME = /("(?:[^"\\]|\\.)*")\s*:\s*$/;

/**
 * Takes the records out of the text of a pull while it still arrives: a shop of many years has 300 MB of them. It only
 * looks for where each one begins and ends, as on a phone the platform parses many times faster than any script.
 */
export function openRecordReader(): RecordReader {
  let depth = 0;
  let inText = false;
  /** The last part has ended between a backslash and the character that it protects. */
  let skipsFirst = false;
  let isAmongEntities = false;
  let type: string | null = null;
  let record = '';
  let rest = '';
  let accepted: boolean | null = null;

  const lastName = (): string => {
    const name = LAST_NAME.exec(rest.slice(-200))?.[1];
    return name ? String(parseJson(name)) : '';
  };

  function read(part: string): PulledEntities {
    const complete: PulledEntities = {};
    // Joined now and then: a text that grows by a comma at a time would hold each of its pieces.
    let between: string[] = [];
    const join = () => {
      rest += between.join('');
      between = [];
    };
    const marks = /["{}[\]]/g;
    const endOfText = /["\\]/g;
    let taken = 0;
    let position = skipsFirst && part ? 1 : 0;
    if (part) skipsFirst = false;

    while (position < part.length) {
      const search = inText ? endOfText : marks;
      search.lastIndex = position;
      const found = search.exec(part);
      if (!found) break;
      const at = found.index;
      position = at + 1;
      if (found[0] === '\\') {
        position++;
        skipsFirst = position > part.length;
      } else if (found[0] === '"') {
        inText = !inText;
      } else if (found[0] === '{' || found[0] === '[') {
        depth++;
        if (depth > RECORD_DEPTH || (depth === RECORD_DEPTH && !type)) continue;
        between.push(part.slice(taken, at));
        taken = at;
        if (depth < RECORD_DEPTH || accepted === null) join();
        if (depth === 2) isAmongEntities = lastName() === 'entities';
        if (depth === 3) type = isAmongEntities && found[0] === '[' ? lastName() : null;
        if (depth === RECORD_DEPTH) accepted ??= saysSuccess(`${rest}]}}`);
      } else {
        depth--;
        if (depth === RECORD_DEPTH - 2) type = null;
        if (depth !== RECORD_DEPTH - 1 || !type) continue;
        const row = JSON.parse(record + part.slice(taken, position));
        if (Object.hasOwn(complete, type)) complete[type]!.push(row);
        else complete[type] = [row];
        record = '';
        between.push(TAKEN_OUT);
        taken = position;
      }
    }
    if (type && depth >= RECORD_DEPTH) record += part.slice(taken);
    else between.push(part.slice(taken));
    join();
    return complete;
  }

  return { read, rest: () => rest, isAccepted: () => accepted === true };
}

/** Stands in the rest for each record, and keeps it readable. */
const TAKEN_OUT = '0';

/** What the lists of the rest hold beside the records that were taken out. */
export const withoutTakenOut = (entities: unknown): PulledEntities =>
  Object.fromEntries(
    Object.entries(entities ?? {})
      .filter(([, rows]) => Array.isArray(rows))
      .map(([type, rows]) => [type, rows.filter((row: unknown) => row !== Number(TAKEN_OUT))]),
  );

const saysSuccess = (text: string): boolean =>
  (parseJson(text) as { success?: unknown } | null)?.success === true;
