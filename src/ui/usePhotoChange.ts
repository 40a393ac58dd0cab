/*
 * Lets a person pick or remove a picture and stores the choice straight away, without a form to
 * send. Both actions clear the old message, go through `store`, and end by lifting `busy`. `kind`
 * selects the image limits and the wording of each failure.
 */
import { useState } from 'react';
import { useTranslation } from '@/i18n/I18nProvider';
import { friendlyError } from './friendlyError';
import { type ImageRules, pickImageAsDataUri } from './pickImageAsDataUri';
import { useSubmitGuard } from './useSubmitGuard';

const rules = {
  article: { aspect: [1, 1], maxWidth: 720, maxLength: 1_500_000 },
  /** Of a business or a person: it is drawn small, and sent again with each change of the profile. */
  profile: { aspect: [1, 1], maxWidth: 512, maxLength: 2_000_000 },
} satisfies Record<string, ImageRules>;

/**
 * The keys other than `unsaved` are the `errorKey` values of the picker, which index this table
 * directly, so both kinds need the same set.
 */
const texts = {
  article: {
    permissionDenied: 'article.photoPermissionDenied',
    permissionBlocked: 'article.photoPermissionBlocked',
    pickerError: 'article.photoPickerError',
    copyError: 'article.photoCopyError',
    tooLarge: 'article.photoTooLarge',
    unsaved: 'article.photoSaveErrorDetail',
  },
  profile: {
    permissionDenied: 'businessProfile.logoPermissionDenied',
    permissionBlocked: 'businessProfile.logoPermissionBlocked',
    pickerError: 'businessProfile.logoPickerError',
    copyError: 'businessProfile.logoCopyError',
    tooLarge: 'businessProfile.logoTooLarge',
    unsaved: 'businessProfile.logoSaveErrorDetail',
  },
} as const;

interface PhotoOwner {
  kind: 'article' | 'profile';
  save: (photo: string | null) => Promise<void>;
  reload: () => Promise<void>;
}

/** Changes a picture at once, and says what went wrong. */
export function usePhotoChange({ kind, save, reload }: PhotoOwner) {
  const { t } = useTranslation();
  const [message, setMessage] = useState('');
  const [busy, setBusy] = useState(false);
  const guard = useSubmitGuard();

  // Failures end here as a message and are not thrown on, so the callers still reach their
  // `setBusy(false)`. The reload waits for the save, so that it reads the new picture.
  const store = async (photo: string | null) => {
    setBusy(true);
    try {
      await save(photo);
      await reload();
    } catch (failure) {
      setMessage(t(texts[kind].unsaved, { detail: friendlyError(failure) }));
    }
  };

  const pick = async () => {
    setMessage('');
    // `busy` is raised by the picker's callback, not when the button is pressed. If neither a
    // picture nor an error comes back, nothing is stored or said.
    const { dataUri, errorKey, ...problem } = await pickImageAsDataUri(rules[kind], () => setBusy(true));
    if (dataUri) await store(dataUri);
    else if (errorKey) setMessage(t(texts[kind][errorKey], problem));
    setBusy(false);
  };

  const remove = async () => {
    setMessage('');
    await store(null);
    setBusy(false);
  };

  return { message, busy, pick: () => guard(pick), remove: () => guard(remove) };
}

export type PhotoChange = ReturnType<typeof usePhotoChange>;
