import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useState } from 'react';
import { getBusinessBalance } from '@/api/wallet';
import { getBusinessById } from '@/services/accounts/businesses';
import { useSession } from '@/services/accounts/session';
import { getDashboardSummary, getStockAlerts, type Period } from '@/services/home/figures';
import { pullForUser } from '@/sync/pull';
import { useAfterPull } from '@/ui/useAfterPull';
import { useCachedLoad } from '@/ui/useCachedLoad';
import { useReturnToApp } from '@/ui/useReturnToApp';
import { useNewAdvice } from './useNewAdvice';

/** The figures of a period, and what each visit reads and asks for beside them. */
export function useDashboard() {
  const { businessId, userId } = useSession();
  const [period, setPeriod] = useState<Period>('TODAY');
  const summary = useCachedLoad(`figures:${businessId}:${period}`, () =>
    getDashboardSummary(businessId, period),
  );
  const alerts = useCachedLoad(`stockAlerts:${businessId}`, () => getStockAlerts(businessId));
  const balance = useCachedLoad(`onlineBalance:${businessId}`, () => readBalance(businessId));
  const certified = useCachedLoad(`certified:${businessId}`, () => isEngagedInCertification(businessId));
  const hasNewAdvice = useNewAdvice(businessId);
  useVisitPull(businessId, userId);
  // Not the balance and the advice, for which the service is asked.
  useAfterPull(() => Promise.all([summary.reload(), alerts.reload(), certified.reload()]));
  // Who opens the phone the next morning would still read yesterday's money under "Aujourd'hui".
  useReturnToApp(summary.reload);
  return {
    period,
    setPeriod,
    summary: summary.data,
    alerts: alerts.data ?? [],
    onlineBalance: balance.data,
    isCertified: certified.data ?? false,
    hasNewAdvice,
  };
}

async function readBalance(businessId: string): Promise<number> {
  const { data, errorMessage } = await getBusinessBalance(businessId);
  // Failing keeps the last balance on the card.
  if (typeof data?.balance !== 'number') throw new Error(errorMessage);
  return data.balance;
}

/** Also one that waits for its certificate or was refused it. */
async function isEngagedInCertification(businessId: string): Promise<boolean> {
  const status = (await getBusinessById(businessId))?.certification_status;
  return Boolean(status) && status !== 'NONE';
}

/** What others recorded arrives behind the figures, which follow. */
function useVisitPull(businessId: string, userId: string): void {
  useFocusEffect(
    useCallback(() => {
      pullForUser(businessId, userId).catch(() => {});
    }, [businessId, userId]),
  );
}
