import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { AideButton } from '@/ui/header';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';

interface AubePageTitleProps {
  title: string;
  /** The name of the screen's help guide. */
  screen: string;
  /** A small line above the title: its text, or a `LineBefore` within something else. */
  before?: ReactNode;
  /** Follows the title in the brand's colour. */
  accent?: string;
  /** A short end, such as an emoji. */
  suffix?: string;
}

/** How far the small line stands from what is above it. */
export const ROOM_BEFORE = 28;

export function LineBefore({ children }: { children: string }) {
  const { palette } = useAube();
  return (
    <AText w={500} size="body" style={{ color: palette.ink3 }}>
      {children}
    </AText>
  );
}

/** The large title of a tab screen. */
export function AubePageTitle({ title, screen, before, accent, suffix }: AubePageTitleProps) {
  const { palette } = useAube();
  return (
    <View
      style={{
        marginHorizontal: 20,
        marginTop: before ? ROOM_BEFORE : 22,
        flexDirection: 'row',
        alignItems: 'flex-end',
        gap: 4,
      }}
    >
      <View style={{ flex: 1 }}>
        {typeof before === 'string' ? <LineBefore>{before}</LineBefore> : before}
        <AText w={600} numberOfLines={1} adjustsFontSizeToFit accessibilityRole="header" style={styles.title}>
          {title}
          {accent ? (
            <AText w={600} style={{ color: palette.mode === 'nuit' ? '#5DE0B8' : '#0F6E56' }}>
              {accent}
            </AText>
          ) : null}
          {suffix ? (
            <AText
              style={{ fontFamily: 'System', fontSize: 30, letterSpacing: 0 }}
            >{`\u00a0${suffix}`}</AText>
          ) : null}
        </AText>
      </View>
      <AideButton screen={screen} />
    </View>
  );
}

const styles = StyleSheet.create({
  // Android cuts off what a line has no room for, such as the foot of a "g".
  title: { fontSize: 34, lineHeight: 42, marginVertical: -3, letterSpacing: -0.5 },
});
