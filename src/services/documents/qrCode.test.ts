import jsQR from 'jsqr';
import { qrSvg, verifyCodeFromUrl } from './qrCode';

/** Draws the SVG's rectangles as a camera would see them: four pixels a module, with a white margin. */
function rasterize(svg: string) {
  const modules = Number(/viewBox="0 0 (\d+)/.exec(svg)![1]);
  const scale = 4;
  const side = (modules + 8) * scale;
  const pixels = new Uint8ClampedArray(side * side * 4).fill(255);
  for (const [, x, y, run] of svg.matchAll(/M(\d+) (\d+)h(\d+)v1h-\3z/g)) {
    for (let dy = 0; dy < scale; dy++) {
      const start = ((Number(y) + 4) * scale + dy) * side + (Number(x) + 4) * scale;
      for (let dx = 0; dx < Number(run) * scale; dx++) pixels.fill(0, (start + dx) * 4, (start + dx) * 4 + 3);
    }
  }
  return { pixels, side };
}

test.each(['https://service.test/v/r/3f2a9c1e-5b7d-4e21-9c77-0a1b2c3d4e5f', 'Reçu n° 12 — été'])(
  'a camera reads %s',
  (text) => {
    const { pixels, side } = rasterize(qrSvg(text, 72)!);
    expect(jsQR(pixels, side, side)?.data).toBe(text);
  },
);

test('a text that no code can hold gives no drawing', () => {
  expect(qrSvg('x'.repeat(5000), 72)).toBeNull();
});

test.each([
  ['https://service.test/v/r/3f2a9c1e-5b7d-4e21-9c77-0a1b2c3d4e5f', 'SR-3F2A9C1E'],
  ['https://service.test/v/r/', 'SR-'],
])('%s is checked as %s', (url, code) => {
  expect(verifyCodeFromUrl(url)).toBe(code);
});
