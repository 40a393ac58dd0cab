import { LinearGradient } from 'expo-linear-gradient';
import type { ReactNode } from 'react';
import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useAube } from './theme';

/** What stays at the foot of a screen while the rest scrolls: its main button. Empty it keeps clear of the phone's own. */
export function BottomBar({ children }: { children?: ReactNode }) {
  const { bottom } = useSafeAreaInsets();
  const { palette } = useAube();
  return (
    <View style={{ paddingHorizontal: 20, paddingTop: 10, paddingBottom: Math.max(bottom, 16) }}>
      {children && (
        <LinearGradient
          colors={[`${palette.bg}00`, palette.bg]}
          style={{ position: 'absolute', left: 0, right: 0, top: -20, height: 20, pointerEvents: 'none' }}
        />
      )}
      {children}
    </View>
  );
}
