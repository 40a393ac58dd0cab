const { PNG } = require('pngjs'); // It has no types.

const SIDE = 96;

/** A face in two colours, as the text that is stored in a row. */
export function portrait(): string {
  const picture = new PNG({ width: SIDE, height: SIDE });
  const isInside = (x: number, y: number, centreY: number, radius: number) =>
    (x - SIDE / 2) ** 2 + (y - centreY) ** 2 < radius ** 2;
  for (let y = 0; y < SIDE; y++) {
    for (let x = 0; x < SIDE; x++) {
      const isPerson = isInside(x, y, 38, 17) || isInside(x, y, 96, 36);
      picture.data.set(isPerson ? [122, 74, 44, 255] : [255, 211, 184, 255], 4 * (y * SIDE + x));
    }
  }
  return `data:image/png;base64,${PNG.sync.write(picture).toString('base64')}`;
}
