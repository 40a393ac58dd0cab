import {
  ImageManipulator,
  type ImageManipulatorContext,
  type ImageRef,
  SaveFormat,
} from 'expo-image-manipulator';
import {
  type ImagePickerAsset,
  launchImageLibraryAsync,
  requestMediaLibraryPermissionsAsync,
} from 'expo-image-picker';
import {
  cropInside,
  mayBeSeeThrough,
  PICTURE_QUALITY,
  PICTURE_START,
  type PickedPicture,
  type PictureShape,
} from './pictureCrop';

export type { PickedPicture, PictureShape } from './pictureCrop';

/** Lets the user choose a picture of the gallery and crop it to the shape. */
export async function pickPicture(shape: PictureShape): Promise<PickedPicture> {
  const permission = await requestMediaLibraryPermissionsAsync();
  if (!permission.granted) return { outcome: permission.canAskAgain ? 'denied' : 'blocked' };
  // Compressed once, when it is scaled.
  const choice = await launchImageLibraryAsync({
    mediaTypes: ['images'],
    allowsEditing: true,
    aspect: shape.aspect,
  });
  const picture = choice.assets?.[0];
  if (choice.canceled || !picture) return { outcome: 'cancelled' };
  return { outcome: 'picked', read: () => readCropped(picture, shape) };
}

async function readCropped(
  { uri, mimeType }: Pick<ImagePickerAsset, 'uri' | 'mimeType'>,
  shape: PictureShape,
): Promise<string> {
  const picture = await render(ImageManipulator.manipulate(uri));
  const { part, size } = cropInside(picture, shape);
  const cropped = await render(
    ImageManipulator.manipulate(picture)
      .crop({ originX: part.x, originY: part.y, width: part.width, height: part.height })
      .resize(size),
  );
  picture.release();
  const { base64 } = await cropped.saveAsync({
    format: mayBeSeeThrough(mimeType) ? SaveFormat.WEBP : SaveFormat.JPEG,
    compress: PICTURE_QUALITY,
    base64: true,
  });
  cropped.release();
  return `${PICTURE_START}${base64}`;
}

/** Decoded, a photo can take 200 MB: what holds it is let go at once, not when the garbage is collected. */
async function render(work: ImageManipulatorContext): Promise<ImageRef> {
  try {
    return await work.renderAsync();
  } finally {
    work.release();
  }
}
