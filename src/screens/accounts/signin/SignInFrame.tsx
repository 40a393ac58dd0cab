import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { SafeAreaView } from 'react-native-safe-area-context';
import { useBackKey } from '@/navigation/useBackKey';
import { SoftEdge } from '@/ui/BottomBar';
import { HeroButton } from '@/ui/buttons';
import { Notice } from '@/ui/notices';
import { AboveKeyboard, AubeScreen } from '@/ui/screen';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { textSize } from '@/ui/tokens';
import { ReceivedRecords } from '../ReceivedRecords';
import { Hint } from './pieces';

interface SignInFrameProps {
  /** The brand, or what stands in its place. */
  head: ReactNode;
  line?: string;
  error: string | null;
  /** What has to be known while typing: it stays in view, over the button. */
  rule?: string | false;
  /** Between the notice and the main button. */
  links?: ReactNode;
  button: { label: string; onPress: () => void; disabled?: boolean; busy: boolean };
  /** Under the main button: the other ways in. */
  others?: ReactNode;
  children: ReactNode;
}

/** What all sign-in screens share: the brand on top, one card to fill in, one button within the thumb's reach. */
export function SignInFrame({ head, line, error, rule, links, button, others, children }: SignInFrameProps) {
  const { palette } = useAube();
  // Whoever left now could sign in as someone else while this sign-in still writes its own records.
  useBackKey(button.busy ? () => {} : null);
  const held = button.busy ? styles.held : null;
  return (
    <AubeScreen>
      <SafeAreaView style={styles.fill}>
        <AboveKeyboard>
          <ScrollView
            style={styles.fill}
            contentContainerStyle={styles.content}
            keyboardShouldPersistTaps="handled"
          >
            <View style={styles.head}>
              {head}
              {line ? <AText style={[styles.line, { color: palette.ink2 }]}>{line}</AText> : null}
            </View>
            {children}
            {links ? <View style={[styles.links, held]}>{links}</View> : null}
          </ScrollView>
          {error ? <Notice>{error}</Notice> : null}
          <View style={styles.foot}>
            <SoftEdge />
            {rule ? <Hint text={rule} /> : null}
            <HeroButton
              label={button.label}
              onPress={button.onPress}
              disabled={button.disabled}
              loading={button.busy}
            />
            {button.busy ? <ReceivedRecords /> : null}
            {others ? <View style={held}>{others}</View> : null}
          </View>
        </AboveKeyboard>
      </SafeAreaView>
    </AubeScreen>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  held: { pointerEvents: 'none' },
  content: { flexGrow: 1, paddingBottom: 20 },
  head: { alignItems: 'center', marginTop: 48, marginBottom: 14, marginHorizontal: 20, gap: 10 },
  line: { fontSize: textSize.item, textAlign: 'center' },
  links: { marginTop: 22, marginHorizontal: 10, gap: 22 },
  foot: { paddingHorizontal: 20, paddingTop: 10, paddingBottom: 16, gap: 16 },
});
