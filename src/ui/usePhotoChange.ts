import { useState } from 'react';
import { useTranslation } from '@/i18n/I18nProvider';
import { pickSquarePicture } from '@/platform/pictures';
import { friendlyError } from './friendlyError';
import { useSubmitGuard } from './useSubmitGuard';

/** Longer pictures would hold up the sync of every other record. */
const ofArticle = {
  maxLength: 1_500_000,
  maxSide: undefined,
  denied: 'article.photoPermissionDenied',
  blocked: 'article.photoPermissionBlocked',
  noPicker: 'article.photoPickerError',
  unread: 'article.photoCopyError',
  tooLarge: 'article.photoTooLarge',
  unsaved: 'article.photoSaveErrorDetail',
} as const;

/** Of a business or a person: it is drawn small, and sent again with each change of the profile. */
const ofProfile = {
  maxLength: 2_000_000,
  maxSide: 512,
  denied: 'businessProfile.logoPermissionDenied',
  blocked: 'businessProfile.logoPermissionBlocked',
  noPicker: 'businessProfile.logoPickerError',
  unread: 'businessProfile.logoCopyError',
  tooLarge: 'businessProfile.logoTooLarge',
  unsaved: 'businessProfile.logoSaveErrorDetail',
} as const;

interface PhotoOwner {
  kind: 'article' | 'profile';
  save: (photo: string | null) => Promise<void>;
  reload: () => Promise<void>;
}

/** Changes a picture at once, and says what went wrong. */
export function usePhotoChange({ kind, save, reload }: PhotoOwner) {
  const rules = kind === 'article' ? ofArticle : ofProfile;
  const { t } = useTranslation();
  const [message, setMessage] = useState('');
  const [busy, setBusy] = useState(false);
  const guard = useSubmitGuard();

  const store = async (photo: string | null) => {
    try {
      await save(photo);
      await reload();
    } catch (failure) {
      setMessage(t(rules.unsaved, { detail: friendlyError(failure) }));
    }
  };

  const read = async (readPicture: (maxSide?: number) => Promise<string>): Promise<string | null> => {
    try {
      const photo = await readPicture(rules.maxSide);
      if (photo.length <= rules.maxLength) return photo;
      setMessage(t(rules.tooLarge));
    } catch (failure) {
      setMessage(t(rules.unread, { detail: friendlyError(failure) }));
    }
    return null;
  };

  const pick = async () => {
    setMessage('');
    const picked = await pickSquarePicture().catch(() => null);
    if (!picked) setMessage(t(rules.noPicker));
    else if (picked.outcome === 'denied') setMessage(t(rules.denied));
    else if (picked.outcome === 'blocked') setMessage(t(rules.blocked));
    if (picked?.outcome !== 'picked') return;

    setBusy(true);
    const photo = await read(picked.read);
    if (photo) await store(photo);
    setBusy(false);
  };

  const remove = async () => {
    setMessage('');
    setBusy(true);
    await store(null);
    setBusy(false);
  };

  return { message, busy, pick: () => guard(pick), remove: () => guard(remove) };
}

export type PhotoChange = ReturnType<typeof usePhotoChange>;
