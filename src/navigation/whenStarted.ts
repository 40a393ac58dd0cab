import { navigationRef } from './navigationRef';
import type { RouteName } from './params';
import { SIGN_IN_ROUTES } from './routes';
import { whenTrue } from './whenOn';

type Place = 'starting' | 'signIn' | 'business';

/** Where the app stands, read from what lies at the bottom of the stack. */
function getPlace(): Place {
  const first = navigationRef.isReady() ? navigationRef.getRootState()?.routes[0]?.name : undefined;
  if (!first || first === 'Bootstrap') return 'starting';
  return SIGN_IN_ROUTES.includes(first as RouteName) ? 'signIn' : 'business';
}

/** Waits until the start has decided who is signed in; gives whether somebody is. */
export const whenStarted = (): Promise<boolean> =>
  whenTrue(() => getPlace() !== 'starting').then(() => getPlace() === 'business');

/** Waits, across a sign-in if need be, until a business is open. */
export const whenBusinessOpen = (): Promise<void> => whenTrue(() => getPlace() === 'business');
