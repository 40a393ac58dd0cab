import { create } from 'qrcode';

/** A QR code as a drawing for a page, without the white margin that it needs around it; null when the text is too long. */
export function qrSvg(text: string, size: number, color = '#14231E'): string | null {
  try {
    const { modules } = create(text, { errorCorrectionLevel: 'M' });
    const side = modules.size;
    const path = Array.from({ length: side }, (_, y) => rowPath(modules.data, side, y)).join('');
    return `<svg xmlns="http://www.w3.org/2000/svg" width="${size}" height="${size}" viewBox="0 0 ${side} ${side}" shape-rendering="crispEdges"><path d="${path}" fill="${color}"/></svg>`;
  } catch {
    return null;
  }
}

/** One rectangle for each run of dark modules. */
function rowPath(modules: ArrayLike<number>, side: number, y: number): string {
  let path = '';
  for (let x = 0; x < side; x++) {
    const start = x;
    while (x < side && modules[y * side + x]) x++;
    if (x > start) path += `M${start} ${y}h${x - start}v1h-${x - start}z`;
  }
  return path;
}

/** The short code by which a printed document is checked without scanning it. */
export function verifyCodeFromUrl(url: string): string {
  const id = url.slice(url.lastIndexOf('/') + 1);
  return `SR-${id.replaceAll('-', '').slice(0, 8).toUpperCase()}`;
}
