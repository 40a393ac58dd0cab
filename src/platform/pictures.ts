import { ImageManipulator, SaveFormat } from 'expo-image-manipulator';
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
  return { outcome: 'picked', read: () => readSquare(picture.uri) };
}

async function readSquare(uri: string): Promise<string> {
  const picture = await ImageManipulator.manipulate(uri).renderAsync();
  const { side, size, x, y } = squareInside(picture);
  const square = await ImageManipulator.manipulate(picture)
    .crop({ originX: x, originY: y, width: side, height: side })
    .resize({ width: size, height: size })
    .renderAsync();
  const { base64 } = await square.saveAsync({
    format: SaveFormat.JPEG,
    compress: JPEG_QUALITY,
    base64: true,
  });
  return `data:image/jpeg;base64,${base64}`;
}
