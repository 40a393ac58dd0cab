import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { IconBadge } from './badges';
import { HeroButton, OutlineButton } from './buttons';
import { icons } from './icons';
import { Layer } from './Layer';
import { nightEdge } from './shadow';
import { AText } from './text';
import { useAube } from './theme';
import { textSize } from './tokens';

interface DialogFrameProps {
  visible: boolean;
  /** The phone's back key. */
  onBack?: () => void;
  maxWidth?: number;
  /** For a card with a list, which scrolls by itself. */
  hasList?: boolean;
  children: ReactNode;
}

/** A card in the middle of the screen, over a veil. */
export function DialogFrame({ visible, onBack, maxWidth, hasList, children }: DialogFrameProps) {
  const { palette } = useAube();
  return (
    <Layer visible={visible} onBack={onBack}>
      <View style={styles.veil}>
        <View
          accessibilityViewIsModal
          style={[styles.card, { backgroundColor: palette.bg, maxWidth }, nightEdge(palette)]}
        >
          {hasList ? (
            <View style={styles.content}>{children}</View>
          ) : (
            <ScrollView
              alwaysBounceVertical={false}
              keyboardShouldPersistTaps="handled"
              contentContainerStyle={styles.content}
            >
              {children}
            </ScrollView>
          )}
        </View>
      </View>
    </Layer>
  );
}

export function DialogTitle({ children }: { children: string }) {
  return (
    <AText w={700} accessibilityRole="header" style={styles.title}>
      {children}
    </AText>
  );
}

interface DuplicatePhoneDialogProps {
  visible: boolean;
  title: string;
  message: string;
  useLabel: string;
  cancelLabel: string;
  onUseExisting: () => void;
  onCancel: () => void;
}

/** The number typed for a new customer is another customer's. */
export function DuplicatePhoneDialog({
  visible,
  title,
  message,
  useLabel,
  cancelLabel,
  onUseExisting,
  onCancel,
}: DuplicatePhoneDialogProps) {
  const { palette } = useAube();
  return (
    <DialogFrame visible={visible} onBack={onCancel}>
      <IconBadge d={icons.info} tone="amber" size={56} />
      <DialogTitle>{title}</DialogTitle>
      <AText style={[styles.message, { color: palette.ink3 }]}>{message}</AText>
      <HeroButton label={useLabel} onPress={onUseExisting} style={styles.firstButton} />
      <OutlineButton label={cancelLabel} onPress={onCancel} style={styles.nextButton} />
    </DialogFrame>
  );
}

interface IdentifiantCreeDialogProps {
  visible: boolean;
  pseudo: string;
  onContinue: () => void;
}

/** Shows the identifier that the server has just made. The back key can't skip it: it must be read. */
export function IdentifiantCreeDialog({ visible, pseudo, onContinue }: IdentifiantCreeDialogProps) {
  const { palette } = useAube();
  return (
    <DialogFrame visible={visible}>
      <IconBadge d={icons.check} tone="green" size={56} />
      <DialogTitle>Votre identifiant de connexion</DialogTitle>
      <View style={[styles.pseudo, { backgroundColor: palette.brandSoft, borderColor: palette.brandSoft2 }]}>
        <AText w={700} selectable size="heading" style={{ color: palette.brand, textAlign: 'center' }}>
          {pseudo}
        </AText>
      </View>
      <AText style={[styles.message, { color: palette.ink3 }]}>
        C'est votre identifiant pour vous connecter a SORIMO. Il est unique et ne changera jamais. Notez-le
        sur un papier.
      </AText>
      <HeroButton label="Continuer" onPress={onContinue} style={styles.firstButton} />
    </DialogFrame>
  );
}

const styles = StyleSheet.create({
  veil: { flex: 1, justifyContent: 'center', padding: 20, backgroundColor: 'rgba(20, 30, 26, .45)' },
  card: { borderRadius: 30, width: '100%', maxHeight: '100%', alignSelf: 'center', overflow: 'hidden' },
  content: { alignItems: 'center', padding: 24 },
  title: { fontSize: textSize.title, textAlign: 'center', marginTop: 16 },
  message: { fontSize: textSize.message, lineHeight: 22, textAlign: 'center', marginTop: 10 },
  pseudo: { marginTop: 16, borderRadius: 999, borderWidth: 1.5, paddingHorizontal: 22, paddingVertical: 10 },
  firstButton: { alignSelf: 'stretch', marginTop: 22 },
  nextButton: { alignSelf: 'stretch', marginTop: 12 },
});
