import type { ReactNode } from 'react';
import { Modal } from 'react-native';
import { useAube } from './theme';

interface LayerProps {
  visible: boolean;
  /** How it comes and goes, in themes that move. */
  motion?: 'fade' | 'slide';
  /** The phone's back key. */
  onBack?: () => void;
  children: ReactNode;
}

/** Covers the whole screen, from the status bar to the phone's own buttons; dialogs, sheets and menus stand on it. */
export function Layer({ visible, motion = 'fade', onBack, children }: LayerProps) {
  const { palette } = useAube();
  return (
    <Modal
      visible={visible}
      transparent
      statusBarTranslucent
      navigationBarTranslucent
      animationType={palette.animations ? motion : 'none'}
      onRequestClose={onBack}
    >
      {children}
    </Modal>
  );
}
