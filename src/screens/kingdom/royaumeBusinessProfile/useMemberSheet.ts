import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useState } from 'react';
import { getRoyaumeBusinessProfile, type RoyaumeBusinessProfile } from '@/api/kingdom';
import { isDecision } from '@/api/replies';
import { nowISO } from '@/db/ids';
import { showAnswer } from '@/ui/showAnswer';

/** A dead line, a session that has ended or a service that is unwell say nothing about the business. */
const isAboutBusiness = (status?: number): boolean => isDecision(status) && status !== 401;

type Sheet =
  | { state: 'loading' | 'offline' | 'gone' }
  /** Stale when it is the last known copy. */
  | { state: 'shown'; business: RoyaumeBusinessProfile; isStale: boolean; readAt: string };

/** The sheet of one business, read again whenever the screen comes into view. */
export function useMemberSheet(memberId: string): Sheet {
  const [sheet, setSheet] = useState<Sheet>({ state: 'loading' });
  useFocusEffect(
    useCallback(
      () =>
        showAnswer(getRoyaumeBusinessProfile(memberId), ({ data, offline = false, cachedAt, status }) =>
          setSheet((shown) => {
            if (data) {
              return { state: 'shown', business: data, isStale: offline, readAt: cachedAt ?? nowISO() };
            }
            if (isAboutBusiness(status)) return { state: 'gone' };
            return shown.state === 'shown' ? { ...shown, isStale: true } : { state: 'offline' };
          }),
        ),
      [memberId],
    ),
  );
  return sheet;
}
