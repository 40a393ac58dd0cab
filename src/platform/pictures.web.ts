import { JPEG_QUALITY, type PickedPicture, squareInside } from './pictureSquare';

export type { PickedPicture } from './pictureSquare';

/** Lets the user choose a picture file; its middle square is kept. */
export async function pickSquarePicture(): Promise<PickedPicture> {
  const file = await chooseFile();
  return file
    ? { outcome: 'picked', read: (maxSide) => readSquare(file, maxSide) }
    : { outcome: 'cancelled' };
}

function chooseFile(): Promise<File | null> {
  const input = document.createElement('input');
  input.type = 'file';
  input.accept = 'image/*';
  return new Promise((resolve) => {
    input.onchange = () => resolve(input.files?.[0] ?? null);
    input.oncancel = () => resolve(null);
    input.click();
  });
}

async function readSquare(file: File, maxSide?: number): Promise<string> {
  const picture = await createImageBitmap(file);
  const { side, size, x, y } = squareInside(picture, maxSide);
  const canvas = document.createElement('canvas');
  canvas.width = size;
  canvas.height = size;
  const context = canvas.getContext('2d')!;
  // A JPEG has no transparency: what was see-through would turn black.
  context.fillStyle = '#FFFFFF';
  context.fillRect(0, 0, size, size);
  context.drawImage(picture, x, y, side, side, 0, 0, size, size);
  picture.close();
  return canvas.toDataURL('image/jpeg', JPEG_QUALITY);
}
