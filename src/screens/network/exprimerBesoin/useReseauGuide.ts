import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useState } from 'react';
import { dismissReseauGuide, isReseauGuideDismissed } from '@/api/sessionStorage';
import { showAnswer } from '@/ui/showAnswer';

/** The guide shows each time the screen comes into view, until the user has closed it once. */
export function useReseauGuide(userId: string) {
  const [visible, setVisible] = useState(false);
  useFocusEffect(
    useCallback(
      () => showAnswer(isReseauGuideDismissed(userId), (isDismissed) => setVisible(!isDismissed)),
      [userId],
    ),
  );
  const onDone = () => {
    setVisible(false);
    // Not stored it shows once more.
    dismissReseauGuide(userId).catch(() => {});
  };
  return { visible, onDone };
}
