/*
 * Lays a pill with the sync state over its children whenever describeSync returns a sentence, and
 * shows the children when it returns null. describeSync is a pure function of status and language,
 * which lets it be tested without drawing anything.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import type { Language } from '@/i18n/translate';
import { ROOM_BEFORE } from '@/navigation/AubePageTitle';
import { type SyncStatus, useSyncStatus } from '@/sync/status';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';

/**
 * Tells that work still waits for the server, or that the phone is offline; otherwise its children are seen. It takes
 * their place and the room above them: nothing moves when it comes and goes, while the hand is on the way to an article.
 */
export function SyncStatusBanner({ children }: { children: ReactNode }) {
  const { palette } = useAube();
  const { language } = useTranslation();
  const status = useSyncStatus();
  const text = describeSync(status, language);
  // Amber means that the work can't leave the phone for now, the brand colour that it is being
  // sent. With no text the choice has no effect.
  const [backgroundColor, color] =
    status.offline || status.needsSignIn
      ? [palette.amber.bg, palette.amber.tx]
      : [palette.brandSoft, palette.brand];
  // The children turn transparent but stay laid out, so they keep their height, and they are
  // hidden from screen readers meanwhile. The live region stays mounted around the pill, so that a
  // change of text inside it can be announced.
  return (
    <View>
      <View aria-hidden={text !== null} style={text !== null && styles.covered}>
        {children}
      </View>
      <View accessibilityLiveRegion="polite" style={styles.room}>
        {text && (
          <View style={[styles.pill, { backgroundColor }]}>
            <AText
              w={500}
              size="detail"
              numberOfLines={2}
              adjustsFontSizeToFit
              style={[styles.text, { color }]}
            >
              {text}
            </AText>
          </View>
        )}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  covered: { opacity: 0 },
  room: {
    position: 'absolute',
    top: 4 - ROOM_BEFORE,
    bottom: 0,
    left: 0,
    right: 0,
    justifyContent: 'flex-end',
    alignItems: 'flex-start',
    pointerEvents: 'none',
  },
  pill: {
    minHeight: 32,
    justifyContent: 'center',
    borderRadius: 18,
    paddingHorizontal: 14,
    paddingVertical: 4,
  },
  text: { lineHeight: 17 },
});

/**
 * Keyed by the values of `needsSignIn`, then by language.
 */
const SIGN_IN_FIRST = {
  signedOut: {
    fr: "Enregistré sur ce téléphone · connectez-vous pour l'envoyer",
    en: 'Saved on this phone · sign in to send it',
  },
  expired: {
    fr: 'Session expirée · reconnectez-vous pour envoyer votre travail',
    en: 'Session expired · sign in again to send your work',
  },
};

export function describeSync(
  { pending, offline, needsSignIn }: Pick<SyncStatus, 'pending' | 'offline' | 'needsSignIn'>,
  language: Language,
): string | null {
  // Comes first, because work that waits for a sign-in won't be sent by a return of the network.
  if (pending && needsSignIn) return SIGN_IN_FIRST[needsSignIn][language];
  // Serves both languages: 1 gives "1 opération", 3 gives "3 opérations". Zero never reaches a
  // sentence with a number.
  const s = pending > 1 ? 's' : '';
  if (language === 'en') {
    if (!offline) return pending ? `Sending ${pending} operation${s}…` : null;
    return pending
      ? `Offline · ${pending} operation${s} waiting to be sent`
      : 'Offline · your work is saved on this phone';
  }
  if (!offline) return pending ? `Envoi de ${pending} opération${s}…` : null;
  return pending
    ? `Hors connexion · ${pending} opération${s} en attente d'envoi`
    : 'Hors connexion · votre travail est enregistré sur ce téléphone';
}
