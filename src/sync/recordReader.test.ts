import type { PulledEntities } from './applyRows';
import { openRecordReader } from './recordReader';

/** Everything that could be taken for the end of a record, a list or a text. */
const ENTITIES: PulledEntities = {
  ARTICLE: [
    { id: 'a', name: 'Riz "long" {1 kg] \\', tags: ['x', { deep: [1, [2]] }], none: null },
    { id: 'b\\"', name: '\\\\"}]}', empty: {} },
  ],
  EMPTY: [],
  'ODD "NAME"': [{ id: 'c', name: 'é\u2028🧺' }],
};
const BODY = { success: true, serverTime: 'now', entities: ENTITIES, later: { list: [{ kept: true }] } };

function readInParts(text: string, length: number) {
  const reader = openRecordReader();
  const records: PulledEntities = {};
  for (let start = 0; start < text.length; start += length) {
    for (const [type, rows] of Object.entries(reader.read(text.slice(start, start + length)))) {
      records[type] = [...(records[type] ?? []), ...rows];
    }
  }
  return { records, rest: JSON.parse(reader.rest()), isAccepted: reader.isAccepted() };
}

test.each([0, 2])('records are the same wherever the text is cut, indented by %d', (indent) => {
  const text = JSON.stringify(BODY, null, indent);
  const { EMPTY: _, ...records } = ENTITIES;
  for (let length = 1; length <= text.length; length++) {
    const read = readInParts(text, length);
    expect(read.records).toEqual(records);
    expect(read.rest).toMatchObject({ success: true, serverTime: 'now', later: BODY.later });
    expect(read.isAccepted).toBe(true);
  }
});

test.each([
  ['refuses', { success: false, entities: ENTITIES }],
  ['has not said yet that it accepts', { entities: ENTITIES, success: true }],
])('a reply that %s is not taken for an accepted one', (_what, body) => {
  expect(readInParts(JSON.stringify(body), 7).isAccepted).toBe(false);
});
