import type { ReactNode } from 'react';
import { View } from 'react-native';
import { IconBadge } from '@/ui/badges';
import { GlassCard } from '@/ui/screen';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import type { SwatchTone } from '@/ui/tokens';

interface SectionCardProps {
  icon: string;
  tone: SwatchTone;
  title: string;
  hint?: string;
  children: ReactNode;
}

/** One part of a long form. */
export function SectionCard({ icon, tone, title, hint, children }: SectionCardProps) {
  const { palette } = useAube();
  return (
    <GlassCard pad={[16, 16, 18]}>
      <View style={{ flexDirection: 'row', alignItems: 'center', gap: 12, marginBottom: 8 }}>
        <IconBadge d={icon} tone={tone} size={40} />
        <View style={{ flex: 1 }}>
          <AText w={700} accessibilityRole="header" size="lead">
            {title}
          </AText>
          {hint && (
            <AText size="detail" style={{ color: palette.muted }}>
              {hint}
            </AText>
          )}
        </View>
      </View>
      {children}
    </GlassCard>
  );
}
