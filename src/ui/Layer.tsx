import { type ReactNode, useState } from 'react';
import { Modal } from 'react-native';
import { useInFront } from './motion';
import { useAube } from './theme';

interface LayerProps {
  visible: boolean;
  /** How it comes and goes, in themes that move. */
  motion?: 'fade' | 'slide';
  /** The phone's back key. */
  onBack?: () => void;
  children: ReactNode;
}

/**
 * Covers the whole screen, from the status bar to the phone's own buttons; dialogs, sheets and menus stand on it. It goes
 * and comes with the page that opened it: a tapped notification may bring another one to the front.
 */
export function Layer({ visible: isOpen, motion = 'fade', onBack, children }: LayerProps) {
  const { palette } = useAube();
  const visible = useInFront() && isOpen;
  // Browsers stack layers in the order in which they were made. One that opens is made anew, to come on top as on a phone.
  const [shown, setShown] = useState({ visible, openings: Number(visible) });
  if (shown.visible !== visible) setShown({ visible, openings: shown.openings + Number(visible) });
  // Nearly every page has some, and most are never opened.
  if (shown.openings === 0) return null;
  return (
    <Modal
      key={shown.openings}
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
