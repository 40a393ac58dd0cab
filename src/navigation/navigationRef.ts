import { createNavigationContainerRef } from '@react-navigation/native';
import { loadSession } from '@/api/sessionStorage';
import { exchange } from '@/sync/exchange';
import { getSyncStatus, refreshSyncStatus } from '@/sync/status';
import type { RootParams } from './params';

/** Moves the root stack from outside the screens. */
export const navigationRef = createNavigationContainerRef<RootParams>();

// Development builds and those made for journeys (EXPO_PUBLIC_JOURNEYS=1) let the browser open any screen:
// `sorimo.navigate('SaleDetail', { saleId })` in its console, or from a test, which also asks what is still unsent, and
// brings the open business up to date.
if (__DEV__ || process.env.EXPO_PUBLIC_JOURNEYS === '1') {
  const countUnsent = () => refreshSyncStatus().then(() => getSyncStatus().pending);
  const bringUpToDate = async () => {
    const { businessId, userId } = (await loadSession()) ?? {};
    return Boolean(businessId && userId && (await exchange(businessId, userId)));
  };
  Object.assign(globalThis, { sorimo: { ...navigationRef, countUnsent, bringUpToDate } });
}
