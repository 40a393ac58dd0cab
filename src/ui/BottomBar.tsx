import type { ReactNode } from 'react';
import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

/** What stays at the foot of a screen while the rest scrolls: its main button. Empty it keeps clear of the phone's own. */
export function BottomBar({ children }: { children?: ReactNode }) {
  const { bottom } = useSafeAreaInsets();
  return (
    <View style={{ paddingHorizontal: 20, paddingTop: 10, paddingBottom: Math.max(bottom, 16) }}>
      {children}
    </View>
  );
}
