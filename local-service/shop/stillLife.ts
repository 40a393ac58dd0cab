const { PNG } = require('pngjs'); // It has no types.

const SIDE = 120;
const COLOURS = [
  [
    [232, 214, 176],
    [176, 128, 72],
  ],
  [
    [246, 226, 150],
    [214, 150, 30],
  ],
  [
    [214, 232, 246],
    [104, 140, 186],
  ],
] as const;

/** Some goods in a photo, as the text that is stored in a row. */
export function stillLife(kind: number): string {
  const [ground, thing] = COLOURS[kind % COLOURS.length]!;
  const picture = new PNG({ width: SIDE, height: SIDE });
  for (let y = 0; y < SIDE; y++) {
    for (let x = 0; x < SIDE; x++) {
      const isThing = Math.abs(x - SIDE / 2) < 14 + y / 5 && y > 28 && y < 104;
      picture.data.set([...(isThing ? thing : ground), 255], 4 * (y * SIDE + x));
    }
  }
  return `data:image/png;base64,${PNG.sync.write(picture).toString('base64')}`;
}
