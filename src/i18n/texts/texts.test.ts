import { readdirSync } from 'node:fs';
import { join } from 'node:path';
import type { Texts } from '../textTypes';
import { TRANSLATIONS } from '.';

const areas = readdirSync(__dirname)
  .filter((file) => !/^(index|texts\.test)\.ts$/.test(file))
  .flatMap((file) => {
    const texts: Texts[] = Object.values(require(join(__dirname, file)));
    return texts.map((area) => ({ file, area }));
  });

const placeholders = (text: string) => (text.match(/\{\w+\}/g) ?? []).sort();

test.each(areas)('$file: each text is whole in both languages', ({ area }) => {
  for (const [key, { fr, en }] of Object.entries(area)) {
    expect({ key, placeholders: placeholders(en) }).toEqual({ key, placeholders: placeholders(fr) });
    for (const text of [fr, en]) expect(text).toMatch(/^.+$/);
  }
});

test('every text is joined, and no two areas share a key', () => {
  const keys = areas.flatMap(({ area }) => Object.keys(area));
  expect(keys.sort()).toEqual(Object.keys(TRANSLATIONS).sort());
});
