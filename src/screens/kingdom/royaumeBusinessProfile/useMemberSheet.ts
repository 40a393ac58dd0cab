import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useState } from 'react';
import { getRoyaumeBusinessProfile, type RoyaumeBusinessProfile } from '@/api/kingdom';
import { showAnswer } from '@/ui/showAnswer';

/** Failures that say nothing about the business: the line, the sign-in, or the service itself. */
const NOT_ANSWERED = [
  'Connexion impossible',
  'La requete a pris trop de temps',
  'Aucune session',
  'Erreur serveur (5',
];

type Sheet =
  | { state: 'loading' | 'offline' | 'gone' }
  /** Stale when it is the last known copy. */
  | { state: 'shown'; business: RoyaumeBusinessProfile; isStale: boolean };

/** The sheet of one business, read again whenever the screen comes into view. */
export function useMemberSheet(memberId: string): Sheet {
  const [sheet, setSheet] = useState<Sheet>({ state: 'loading' });
  useFocusEffect(
    useCallback(
      () =>
        showAnswer(getRoyaumeBusinessProfile(memberId), ({ data, offline = false, errorMessage = '' }) =>
          setSheet((shown) => {
            if (data) return { state: 'shown', business: data, isStale: offline };
            const isAnswered = !NOT_ANSWERED.some((start) => errorMessage.startsWith(start));
            if (isAnswered) return { state: 'gone' };
            return shown.state === 'shown' ? { ...shown, isStale: true } : { state: 'offline' };
          }),
        ),
      [memberId],
    ),
  );
  return sheet;
}
