import { useEffect, useEffectEvent } from 'react';
import { useTranslation } from '@/i18n/I18nProvider';
import { onSessionEnd } from '@/sync/endedSession';
import { useSorimoConfirm } from '@/ui/confirm';
import { useSignOut } from './useSignOut';

/** Closes the shop on a phone whose session was ended from another one. Draws nothing. */
export function SessionEndListener() {
  const { t } = useTranslation();
  const confirm = useSorimoConfirm();
  const signOut = useSignOut();

  const close = useEffectEvent(async () => {
    // First: whoever holds the phone now may not be its owner.
    await signOut();
    await confirm({
      title: t('session.endedTitle'),
      message: t('session.endedBody'),
      confirmLabel: 'OK',
      mustBeRead: true,
    });
  });
  useEffect(
    () =>
      onSessionEnd(() => {
        close().catch((error) => console.warn('[session]', error));
      }),
    [],
  );
  return null;
}
