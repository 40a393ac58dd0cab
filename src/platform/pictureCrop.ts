/** Pictures travel inside the rows that they belong to: the phone's own size would fill its memory. */
export interface PictureShape {
  /** Width to height. */
  aspect: [number, number];
  maxWidth: number;
}

export type PickedPicture =
  /** `denied` can be asked again; `blocked` is changed in the phone's settings only. */
  | { outcome: 'denied' | 'blocked' | 'cancelled' }
  /** `read` gives the picture as the text of a data address. It takes a moment: show that. */
  | { outcome: 'picked'; read: () => Promise<string> };

export const PICTURE_QUALITY = 0.5;

/** Whether a picture of this type may be see-through, as logos are: a JPEG would fill that with black. */
export const mayBeSeeThrough = (type: string | undefined): boolean =>
  type === 'image/png' || type === 'image/webp';

/** Stands before every picture, whatever its format: who shows it looks at its first bytes. */
export const PICTURE_START = 'data:image/jpeg;base64,';

/** The largest part of that shape in the middle of a picture, and the size it is scaled to. */
export function cropInside(
  { width, height }: { width: number; height: number },
  { aspect: [across, down], maxWidth }: PictureShape,
) {
  const part = {
    width: Math.min(width, Math.round((height * across) / down)),
    height: Math.min(height, Math.round((width * down) / across)),
  };
  const scale = Math.min(1, maxWidth / part.width);
  return {
    part: {
      ...part,
      x: Math.floor((width - part.width) / 2),
      y: Math.floor((height - part.height) / 2),
    },
    size: { width: Math.round(part.width * scale), height: Math.round(part.height * scale) },
  };
}
