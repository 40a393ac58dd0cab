import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { DiagonalFill } from '@/ui/gradient';
import { GlassCard } from '@/ui/screen';

/** What the kingdom is about: its code, and the money that it brings. Its texts are white in every theme. */
export function GoldCard({ colors, children }: { colors: readonly [string, string]; children: ReactNode }) {
  return (
    <GlassCard pad={[20, 20]} style={[styles.card, { backgroundColor: colors[0] }]}>
      <DiagonalFill colors={colors} flat={colors[0]} />
      {children}
    </GlassCard>
  );
}

const styles = StyleSheet.create({ card: { overflow: 'hidden', borderColor: 'transparent' } });
