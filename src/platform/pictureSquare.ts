export type PickedPicture =
  /** `denied` can be asked again; `blocked` is changed in the phone's settings only. */
  | { outcome: 'denied' | 'blocked' | 'cancelled' }
  /** `read` gives the picture, at most so wide, as the text of a JPEG data address. It takes a moment: show that. */
  | { outcome: 'picked'; read: (maxSide?: number) => Promise<string> };

export const JPEG_QUALITY = 0.5;

/** Pictures travel inside the rows that they belong to: the phone's own size would fill its memory. */
const MAX_SIDE = 1024;

/** The largest square in the middle of a picture, and the side it is scaled to. */
export function squareInside({ width, height }: { width: number; height: number }, maxSide = MAX_SIDE) {
  const side = Math.min(width, height);
  return {
    side,
    size: Math.min(side, maxSide),
    x: Math.floor((width - side) / 2),
    y: Math.floor((height - side) / 2),
  };
}
