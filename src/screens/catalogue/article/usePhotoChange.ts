import { useState } from 'react';
import { useTranslation } from '@/i18n/I18nProvider';
import { pickSquarePicture } from '@/platform/pictures';
import { updateArticlePhoto } from '@/services/catalogue/articles';
import { friendlyError } from '@/ui/friendlyError';
import { useSubmitGuard } from '@/ui/useSubmitGuard';

/** Longer photos would hold up the sync of every other record. */
const MAX_PHOTO_LENGTH = 1_500_000;

/** Changes an article's photo at once, and says what went wrong. */
export function usePhotoChange(articleId: string, reload: () => Promise<void>) {
  const { t } = useTranslation();
  const [message, setMessage] = useState('');
  const [busy, setBusy] = useState(false);
  const guard = useSubmitGuard();

  const store = async (photo: string | null) => {
    try {
      await updateArticlePhoto(articleId, photo);
      await reload();
    } catch (failure) {
      setMessage(t('article.photoSaveErrorDetail', { detail: friendlyError(failure) }));
    }
  };

  const read = async (readPicture: () => Promise<string>): Promise<string | null> => {
    try {
      const photo = await readPicture();
      if (photo.length <= MAX_PHOTO_LENGTH) return photo;
      setMessage(t('article.photoTooLarge'));
    } catch (failure) {
      setMessage(t('article.photoCopyError', { detail: friendlyError(failure) }));
    }
    return null;
  };

  const pick = async () => {
    setMessage('');
    const picked = await pickSquarePicture().catch(() => null);
    if (!picked) setMessage(t('article.photoPickerError'));
    else if (picked.outcome === 'denied') setMessage(t('article.photoPermissionDenied'));
    else if (picked.outcome === 'blocked') setMessage(t('article.photoPermissionBlocked'));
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
