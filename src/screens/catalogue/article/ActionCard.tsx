import { View } from 'react-native';
import { IconBadge } from '@/ui/badges';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { Press } from '@/ui/press';
import { GlassCard } from '@/ui/screen';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import type { SwatchTone } from '@/ui/tokens';

interface ActionCardProps {
  icon: string;
  tone: SwatchTone;
  label: string;
  subtitle: string;
  onPress: () => void;
}

/** Something that can be done, as a card that is one button. */
export function ActionCard({ icon, tone, label, subtitle, onPress }: ActionCardProps) {
  const { palette } = useAube();
  return (
    <Press label={`${label}, ${subtitle}`} onPress={onPress}>
      <GlassCard mt={12} style={{ flexDirection: 'row', alignItems: 'center', gap: 14 }}>
        <IconBadge d={icon} tone={tone} />
        <View style={{ flex: 1, gap: 2 }}>
          <AText w={600} size="item">
            {label}
          </AText>
          <AText size="detail" style={{ color: palette.muted }}>
            {subtitle}
          </AText>
        </View>
        <Icon d={icons.forward} color={palette.muted} size={20} stroke={2} />
      </GlassCard>
    </Press>
  );
}
