import {
  ImageManipulator,
  type ImageManipulatorContext,
  type ImageRef,
  SaveFormat,
} from 'expo-image-manipulator';
import { launchImageLibraryAsync, requestMediaLibraryPermissionsAsync } from 'expo-image-picker';
import { JPEG_QUALITY, type PickedPicture, squareInside } from './pictureSquare';

export type { PickedPicture } from './pictureSquare';

/** Lets the user choose a picture of the gallery and crop it to a square. */
export async function pickSquarePicture(): Promise<PickedPicture> {
  const permission = await requestMediaLibraryPermissionsAsync();
  if (!permission.granted) return { outcome: permission.canAskAgain ? 'denied' : 'blocked' };
  // Compressed once, when it is scaled.
  const choice = await launchImageLibraryAsync({
    mediaTypes: ['images'],
    allowsEditing: true,
    aspect: [1, 1],
  });
  const picture = choice.assets?.[0];
  if (choice.canceled || !picture) return { outcome: 'cancelled' };
  return { outcome: 'picked', read: (maxSide) => readSquare(picture.uri, maxSide) };
}

async function readSquare(uri: string, maxSide?: number): Promise<string> {
  const picture = await render(ImageManipulator.manipulate(uri));
  const { side, size, x, y } = squareInside(picture, maxSide);
  const square = await render(
    ImageManipulator.manipulate(picture)
      .crop({ originX: x, originY: y, width: side, height: side })
      .resize({ width: size, height: size }),
  );
  picture.release();
  const { base64 } = await square.saveAsync({
    format: SaveFormat.JPEG,
    compress: JPEG_QUALITY,
    base64: true,
  });
  square.release();
  return `data:image/jpeg;base64,${base64}`;
}

/** Decoded, a photo can take 200 MB: what holds it is let go at once, not when the garbage is collected. */
async function render(work: ImageManipulatorContext): Promise<ImageRef> {
  try {
    return await work.renderAsync();
  } finally {
    work.release();
  }
}
