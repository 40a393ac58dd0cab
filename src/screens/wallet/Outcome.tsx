import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { useNavigation } from '@/navigation/useNavigation';
import { IconBadge } from '@/ui/badges';
import { OutlineButton } from '@/ui/buttons';
import { icons } from '@/ui/icons';
import { GlassCard } from '@/ui/screen';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';

interface OutcomeProps {
  state: 'waiting' | 'done' | 'failed';
  title: string;
  /** What it means for the person's money. */
  children: string;
  /** The button that leaves the screen. */
  back?: string;
}

/** How a movement of money has ended, in place of its form. */
export function Outcome({ state, title, children, back }: OutcomeProps) {
  const { palette } = useAube();
  const navigation = useNavigation();
  return (
    <>
      <GlassCard pad={[28, 22]} mt={24}>
        <View accessibilityRole="alert" accessibilityLiveRegion="polite" style={styles.content}>
          {state === 'waiting' && <ActivityIndicator size="large" color={palette.brand} />}
          {state === 'done' && <IconBadge d={icons.check} size={64} />}
          <AText
            w={700}
            size="title"
            style={[styles.text, state === 'failed' && { color: palette.red.accent }]}
          >
            {title}
          </AText>
          <AText size="body" style={[styles.text, { lineHeight: 23, color: palette.muted }]}>
            {children}
          </AText>
        </View>
      </GlassCard>
      {back && <OutlineButton label={back} onPress={() => navigation.goBack()} style={styles.back} />}
    </>
  );
}

const styles = StyleSheet.create({
  content: { alignItems: 'center', gap: 12 },
  text: { textAlign: 'center' },
  back: { marginTop: 18, marginHorizontal: 20 },
});
