import { LinearGradient } from 'expo-linear-gradient';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useAube } from './theme';

/** What stays at the foot of a screen while the rest scrolls: its main button. Empty it keeps clear of the phone's own. */
export function BottomBar({ children, color }: { children?: ReactNode; color?: string }) {
  const { bottom } = useSafeAreaInsets();
  return (
    <View style={{ paddingHorizontal: 20, paddingTop: 10, paddingBottom: Math.max(bottom, 16) }}>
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

const styles = StyleSheet.create({
  fade: { position: 'absolute', left: 0, right: 0, top: -20, height: 20, pointerEvents: 'none' },
});
