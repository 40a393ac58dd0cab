/*
 * Lets the user of a browser choose an image file and draws its middle on a canvas, which gives
 * the picture as text. The file is decoded only when `read` is called, so the choice itself is
 * known before that work starts.
 */
import {
  cropInside,
  mayBeSeeThrough,
  PICTURE_QUALITY,
  PICTURE_START,
  type PickedPicture,
  type PictureShape,
} from './pictureCrop';

export type { PickedPicture, PictureShape } from './pictureCrop';

/** Lets the user choose a picture file; its middle is kept. */
export async function pickPicture(shape: PictureShape): Promise<PickedPicture> {
  const file = await chooseFile();
  return file ? { outcome: 'picked', read: () => readCropped(file, shape) } : { outcome: 'cancelled' };
}

function chooseFile(): Promise<File | null> {
  const input = document.createElement('input');
  input.type = 'file';
  input.accept = 'image/*';
  return new Promise((resolve) => {
    input.onchange = () => resolve(input.files?.[0] ?? null);
    // Without this, closing the dialog with no file would leave the promise open for ever.
    input.oncancel = () => resolve(null);
    input.click();
  });
}

async function readCropped(file: File, shape: PictureShape): Promise<string> {
  const picture = await createImageBitmap(file);
  const { part, size } = cropInside(picture, shape);
  // The canvas has the final size, so one drawing both crops and scales.
  const canvas = document.createElement('canvas');
  canvas.width = size.width;
  canvas.height = size.height;
  canvas
    .getContext('2d')!
    .drawImage(picture, part.x, part.y, part.width, part.height, 0, 0, size.width, size.height);
  picture.close();
  const type = mayBeSeeThrough(file.type) ? 'image/webp' : 'image/jpeg';
  // A browser that can't write the asked type gives a PNG; whatever type is named before the
  // comma, the common start replaces it.
  return canvas.toDataURL(type, PICTURE_QUALITY).replace(/^[^,]*,/, PICTURE_START);
}
