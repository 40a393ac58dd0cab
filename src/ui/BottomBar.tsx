import { LinearGradient } from 'expo-linear-gradient';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { usePhoneButtons } from './screen';
import { useAube } from './theme';

/** What stays at the foot of a screen while the rest scrolls: its main button. Empty it keeps clear of the phone's own. */
export function BottomBar({ children, color }: { children?: ReactNode; color?: string }) {
  const { palette } = useAube();
  const { bottom } = useSafeAreaInsets();
  const buttons = usePhoneButtons();
  return (
    <View
      style={{
        paddingHorizontal: 20,
        paddingTop: 10,
        paddingBottom: buttons ? buttons + 12 : Math.max(bottom, 16),
        // Without it the page's spots of colour begin anew under the soft edge.
        backgroundColor: children ? (color ?? palette.bg) : undefined,
      }}
    >
      {children && <SoftEdge color={color} />}
      {children}
    </View>
  );
}

/** What scrolls under a bar ends softly, not in the middle of a letter. `color` is the page's, if it has its own. */
export function SoftEdge({ color }: { color?: string }) {
  const { palette } = useAube();
  const page = color ?? palette.bg;
  return palette.gradients ? (
    <LinearGradient colors={[`${page}00`, page]} style={styles.fade} />
  ) : (
    <View style={[styles.fade, { borderBottomWidth: 1, borderBottomColor: palette.border }]} />
  );
}

/** Under what floats over the foot of a page: the rows end there and don't show in the gaps. */
export function PageEnd() {
  const { palette } = useAube();
  return (
    <View style={styles.end}>
      {palette.gradients && <SoftEdge />}
      <View style={{ flex: 1, backgroundColor: palette.bg }} />
    </View>
  );
}

const styles = StyleSheet.create({
  end: { position: 'absolute', left: 0, right: 0, top: 24, bottom: 0, pointerEvents: 'none' },
  fade: { position: 'absolute', left: 0, right: 0, top: -20, height: 20, pointerEvents: 'none' },
});
