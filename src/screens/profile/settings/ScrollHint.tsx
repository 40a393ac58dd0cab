import { useRef, useState } from 'react';
import { type ScrollViewProps, StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { SoftEdge } from '@/ui/BottomBar';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { usePhoneButtons } from '@/ui/screen';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';

/** What may stay below the screen without a hint. */
const UNSEEN = 60;

/** Gives a scrolled page what it needs to tell whether it goes on below. */
export function useScrollHint() {
  const [hinted, setHinted] = useState(false);
  const size = useRef({ visible: 0, content: 0, offset: 0 });
  const note = (part: Partial<typeof size.current>) => {
    Object.assign(size.current, part);
    const { visible, content, offset } = size.current;
    setHinted(visible > 0 && content - visible - offset > UNSEEN);
  };
  return {
    hinted,
    scrollEventThrottle: 32,
    onLayout: ({ nativeEvent }) => note({ visible: nativeEvent.layout.height }),
    onContentSizeChange: (_, content) => note({ content }),
    onScroll: ({ nativeEvent }) => note({ offset: nativeEvent.contentOffset.y }),
  } satisfies ScrollViewProps & { hinted: boolean };
}

/** Says that signing out is at the end of the page. */
export function ScrollHint() {
  const { t } = useTranslation();
  const { palette } = useAube();
  const paddingBottom = usePhoneButtons() + 14;
  return (
    <View style={[styles.hint, { backgroundColor: palette.bg, paddingBottom }]}>
      <SoftEdge />
      <Icon d={icons.down} color={palette.muted} size={18} stroke={2.2} />
      <AText w={500} size="detail" style={{ color: palette.muted }}>
        {t('settings.v2.scrollHint')}
      </AText>
    </View>
  );
}

const styles = StyleSheet.create({
  hint: {
    position: 'absolute',
    left: 0,
    right: 0,
    bottom: 0,
    paddingTop: 4,
    alignItems: 'center',
    gap: 2,
    pointerEvents: 'none',
  },
});
