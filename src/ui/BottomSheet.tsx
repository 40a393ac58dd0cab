import type { ReactNode } from 'react';
import { Animated, ScrollView, StyleSheet } from 'react-native';
import { Layer } from './Layer';
import { useSlide } from './motion';
import { AboveKeyboard, useScrollEnd } from './screen';
import { nightEdge } from './shadow';
import { useAube } from './theme';
import { Veil } from './Veil';

interface BottomSheetProps {
  visible: boolean;
  /** The phone's back key, and a press beside the sheet. */
  onClose: () => void;
  children: ReactNode;
}

/** A sheet that comes up from the bottom, over a veil, and stays clear of the keyboard. */
export function BottomSheet({ visible, onClose, children }: BottomSheetProps) {
  const { palette } = useAube();
  const scrollEnd = useScrollEnd();
  const offset = useSlide(visible, 360);
  return (
    <Layer visible={visible} onBack={onClose}>
      <AboveKeyboard>
        <Veil color="rgba(0, 0, 0, 0.5)" onPress={onClose} />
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
            contentContainerStyle={{ padding: 24, paddingBottom: scrollEnd }}
          >
            {children}
          </ScrollView>
        </Animated.View>
      </AboveKeyboard>
    </Layer>
  );
}

const styles = StyleSheet.create({
  sheet: {
    marginTop: 'auto',
    maxHeight: '90%',
    borderTopLeftRadius: 30,
    borderTopRightRadius: 30,
    overflow: 'hidden',
  },
});
