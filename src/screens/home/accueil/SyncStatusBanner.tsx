import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import type { Language } from '@/i18n/translate';
import { type SyncStatus, useSyncStatus } from '@/sync/status';
import { AText, getTextScale } from '@/ui/text';
import { useAube } from '@/ui/theme';

/**
 * Tells that work still waits for the server, or that the phone is offline; otherwise there is nothing to see. Its room
 * stays, as a sale is sent while the hand is on the way to the next article.
 */
export function SyncStatusBanner() {
  const { palette } = useAube();
  const { language } = useTranslation();
  const status = useSyncStatus();
  const text = describeSync(status, language);
  const [backgroundColor, color] =
    status.offline || status.needsSignIn
      ? [palette.amber.bg, palette.amber.tx]
      : [palette.brandSoft, palette.brand];
  return (
    <View accessibilityLiveRegion="polite" style={styles.room}>
      {text && (
        <View style={[styles.pill, { backgroundColor }]}>
          <AText w={500} size="detail" style={[styles.text, { color }]}>
            {text}
          </AText>
        </View>
      )}
    </View>
  );
}

const LINE = 18;

const styles = StyleSheet.create({
  // Also for the texts that take two lines, which then come nearer to what stands around them.
  room: {
    minHeight: 2 * LINE * getTextScale() + 18,
    justifyContent: 'center',
    marginHorizontal: 20,
    marginTop: -2,
    marginBottom: -14,
  },
  pill: { borderRadius: 18, paddingHorizontal: 16, paddingVertical: 8 },
  text: { lineHeight: LINE },
});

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
  if (pending && needsSignIn) return SIGN_IN_FIRST[needsSignIn][language];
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
