import { type ReactNode, useState } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { initialWindowMetrics, SafeAreaProvider, SafeAreaView } from 'react-native-safe-area-context';
import type { Loss } from '@/db/lostEntries';
import { recoverShop } from '@/sync/recoverShop';
import { HeroButton } from '@/ui/buttons';
import { Notice } from '@/ui/notices';
import { AText } from '@/ui/text';
import { colors, textSize } from '@/ui/tokens';
import { useSubmission } from '@/ui/useSubmission';
import { ReceivedRecords } from '../ReceivedRecords';

// These pages come before the language and the theme are known.

export function WaitingPage() {
  return (
    <StartFrame>
      <ActivityIndicator size="large" color={colors.primary} />
      <Text style={styles.waiting}>Initialisation de SORIMO...</Text>
    </StartFrame>
  );
}

export function FailurePage({ message }: { message: string }) {
  return (
    <StartFrame>
      <Text accessibilityRole="header" style={styles.failure}>
        Erreur d'initialisation
      </Text>
      <Text style={styles.reason}>{message}</Text>
    </StartFrame>
  );
}

/** Offers to bring the shop back; `onRecovered` says whether the phone can open one now. */
export function DamagedPage({ onRecovered }: { onRecovered: (hasShop: boolean) => void }) {
  const { busy, error, submit } = useSubmission();
  const recover = () => submit(async () => onRecovered(await recoverShop()));
  return (
    <StartFrame
      foot={
        <>
          {busy && <ReceivedRecords />}
          <HeroButton label="Récupérer mon commerce" loading={busy} onPress={recover} />
        </>
      }
    >
      <AText size="lead" style={styles.message}>
        Les données de ce téléphone sont abîmées. SORIMO garde ce qui peut encore être lu et redemande le
        reste au service.
      </AText>
      {busy && <ActivityIndicator size="large" color={colors.primary} style={styles.busy} />}
      {error && <Notice>{error}</Notice>}
    </StartFrame>
  );
}

const lossText = (loss: Loss): string => {
  if (loss === 'unknown') return "Ce qui n'était pas encore envoyé au service a pu être perdu.";
  return loss === 1
    ? "1 enregistrement qui n'était pas encore envoyé n'a pas pu être lu."
    : `${loss} enregistrements qui n'étaient pas encore envoyés n'ont pas pu être lus.`;
};

/** What a recovery could not bring back. */
export function LossPage({ loss, onRead }: { loss: Loss; onRead: () => Promise<void> }) {
  const [isRead, setRead] = useState(false);
  return (
    <StartFrame
      foot={
        <HeroButton
          label="J'ai compris"
          loading={isRead}
          onPress={() => {
            setRead(true);
            void onRead();
          }}
        />
      }
    >
      <AText size="lead" style={styles.message}>
        {lossText(loss)} Vérifiez vos dernières opérations.
      </AText>
    </StartFrame>
  );
}

const StartFrame = ({ children, foot }: { children: ReactNode; foot?: ReactNode }) => (
  <SafeAreaProvider initialMetrics={initialWindowMetrics}>
    <SafeAreaView style={styles.frame}>
      <View style={styles.middle}>{children}</View>
      {foot && <View style={styles.foot}>{foot}</View>}
    </SafeAreaView>
  </SafeAreaProvider>
);

const styles = StyleSheet.create({
  frame: { flex: 1, backgroundColor: colors.background },
  middle: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: 24 },
  foot: { paddingHorizontal: 20, paddingBottom: 16, gap: 16 },
  waiting: { marginTop: 16, fontSize: textSize.detail, color: colors.textMuted },
  failure: { marginBottom: 8, fontSize: textSize.lead, fontWeight: '700', color: colors.danger },
  reason: { fontSize: textSize.caption, textAlign: 'center', color: colors.textMuted },
  message: { lineHeight: 27, textAlign: 'center', color: colors.text },
  busy: { marginTop: 32 },
});
