import { navigationRef } from './navigationRef';
import type { RouteName } from './params';
import { SIGN_IN_ROUTES } from './routes';

type Place = 'starting' | 'signIn' | 'business';

/** Where the app stands, read from what lies at the bottom of the stack. */
function getPlace(): Place {
  const first = navigationRef.isReady() ? navigationRef.getRootState()?.routes[0]?.name : undefined;
  if (!first || first === 'Bootstrap') return 'starting';
  return SIGN_IN_ROUTES.includes(first as RouteName) ? 'signIn' : 'business';
}

function whenPlace(isReached: (place: Place) => boolean): Promise<Place> {
  return new Promise((resolve) => {
    const look = () => {
      const place = getPlace();
      if (!isReached(place)) return;
      stop();
      resolve(place);
    };
    const stop = navigationRef.addListener('state', look);
    look();
  });
}

/** Waits until the start has decided who is signed in; gives whether somebody is. */
export const whenStarted = (): Promise<boolean> =>
  whenPlace((place) => place !== 'starting').then((place) => place === 'business');

/** Waits, across a sign-in if need be, until a business is open. */
export const whenBusinessOpen = (): Promise<unknown> => whenPlace((place) => place === 'business');
