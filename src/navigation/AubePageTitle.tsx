import { View } from 'react-native';
import { AideButton } from '@/ui/header';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';

interface AubePageTitleProps {
  title: string;
  /** The name of the screen's help guide. */
  screen: string;
  /** A small line above the title. */
  before?: string;
  /** Follows the title in the brand's colour. */
  accent?: string;
  /** A short end, such as an emoji. */
  suffix?: string;
}

/** The large title of a tab screen. */
export function AubePageTitle({ title, screen, before, accent, suffix }: AubePageTitleProps) {
  const { palette } = useAube();
  return (
    <View
      style={{
        marginHorizontal: 20,
        marginTop: before ? 28 : 22,
        flexDirection: 'row',
        alignItems: 'flex-end',
        justifyContent: 'space-between',
        gap: 4,
      }}
    >
      <View style={{ flexShrink: 1 }}>
        {before ? (
          <AText w={500} size="body" style={{ color: palette.ink3 }}>
            {before}
          </AText>
        ) : null}
        <AText
          w={600}
          accessibilityRole="header"
          style={{ fontSize: 34, lineHeight: 36, letterSpacing: -0.5 }}
        >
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
