import type { ReactNode } from 'react';
import { Animated, Pressable, ScrollView, StyleSheet } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useTranslation } from '@/i18n/I18nProvider';
import { Layer } from './Layer';
import { useSlide } from './motion';
import { AboveKeyboard } from './screen';
import { nightEdge } from './shadow';
import { useAube } from './theme';

interface BottomSheetProps {
  visible: boolean;
  /** The phone's back key, and a press beside the sheet. */
  onClose: () => void;
  children: ReactNode;
}

/** A sheet that comes up from the bottom, over a veil, and stays clear of the keyboard. */
export function BottomSheet({ visible, onClose, children }: BottomSheetProps) {
  const { palette } = useAube();
  const { t } = useTranslation();
  const { bottom } = useSafeAreaInsets();
  const offset = useSlide(visible, 360);
  return (
    <Layer visible={visible} onBack={onClose}>
      <AboveKeyboard>
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={t('common.back')}
          onPress={onClose}
          style={styles.veil}
        />
        <Animated.View
          accessibilityViewIsModal
          style={[
            styles.sheet,
            { backgroundColor: palette.bg },
            nightEdge(palette),
            { transform: [{ translateY: offset }] },
          ]}
        >
          <ScrollView
            keyboardShouldPersistTaps="handled"
            alwaysBounceVertical={false}
            contentContainerStyle={{ padding: 24, paddingBottom: 24 + bottom }}
          >
            {children}
          </ScrollView>
        </Animated.View>
      </AboveKeyboard>
    </Layer>
  );
}

const styles = StyleSheet.create({
  veil: { ...StyleSheet.absoluteFill, backgroundColor: 'rgba(0, 0, 0, 0.5)' },
  sheet: {
    marginTop: 'auto',
    maxHeight: '90%',
    borderTopLeftRadius: 30,
    borderTopRightRadius: 30,
    overflow: 'hidden',
  },
});
