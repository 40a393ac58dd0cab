import type { ReactNode } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { initialWindowMetrics, SafeAreaProvider, SafeAreaView } from 'react-native-safe-area-context';
import { colors, textSize } from '@/ui/tokens';

/** The first that shows: nothing else is loaded by then, so it takes little from the kit. */
export const WaitingPage = () => (
  <StartFrame>
    <ActivityIndicator size="large" color={colors.primary} />
    <Text style={styles.waiting}>Initialisation de SORIMO...</Text>
  </StartFrame>
);

/** What the pages of the start stand in. */
export const StartFrame = ({ children, foot }: { children: ReactNode; foot?: ReactNode }) => (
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
});
