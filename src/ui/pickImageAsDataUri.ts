import { type PictureShape, pickPicture } from '@/platform/pictures';
import { friendlyError } from './friendlyError';

export type ImageProblem =
  'permissionDenied' | 'permissionBlocked' | 'pickerError' | 'copyError' | 'tooLarge';

/** A picture, why there is none, or neither when the user thought better of it. */
export type ImagePickResult =
  { dataUri: string; errorKey: null } | { dataUri: null; errorKey: ImageProblem | null; detail?: string };

export interface ImageRules extends PictureShape {
  /** Longer ones would hold up the sync of every other record. */
  maxLength: number;
}

/** Lets the user choose a picture, and gives it as a text that is stored in a row. `onPicked`: now it is being read. */
export async function pickImageAsDataUri(rules: ImageRules, onPicked?: () => void): Promise<ImagePickResult> {
  const failed = (errorKey: ImageProblem | null, detail?: string) => ({ dataUri: null, errorKey, detail });
  const picked = await pickPicture(rules).catch(() => null);
  if (!picked) return failed('pickerError');
  if (picked.outcome === 'denied') return failed('permissionDenied');
  if (picked.outcome === 'blocked') return failed('permissionBlocked');
  if (picked.outcome !== 'picked') return failed(null);

  onPicked?.();
  try {
    const dataUri = await picked.read();
    return dataUri.length <= rules.maxLength ? { dataUri, errorKey: null } : failed('tooLarge');
  } catch (failure) {
    return failed('copyError', friendlyError(failure));
  }
}
