import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { IconBadge } from './badges';
import { AText } from './text';
import { textSize } from './tokens';

interface ScreenMessageProps {
  icon: string;
  title: string;
  /** What follows the title. */
  children: ReactNode;
}

/** In the middle of a screen that has nothing else to show: why. */
export const ScreenMessage = ({ icon, title, children }: ScreenMessageProps) => (
  <View style={styles.middle}>
    <IconBadge d={icon} tone="orange" size={84} />
    <AText w={700} style={styles.title}>
      {title}
    </AText>
    {children}
  </View>
);

const styles = StyleSheet.create({
  middle: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: 32 },
  title: { fontSize: textSize.title, textAlign: 'center', marginTop: 22 },
});
