import { useEffect } from 'react';
import type { RouteName } from './params';
import { routes } from './routes';
import { loaderOf } from './routes/route';

/** The way of most sales. */
const FOLLOWS: Partial<Record<string, RouteName>> = {
  MainTabs: 'Vente',
  Vente: 'Payment',
  Payment: 'Receipt',
};

/** Loads the code of the screen that most people open next, while they look at this one. */
export function NextScreen({ after }: { after: string }) {
  const next = FOLLOWS[after];
  useEffect(() => {
    if (!next) return;
    const timer = setTimeout(loaderOf(routes[next]));
    return () => clearTimeout(timer);
  }, [next]);
  return null;
}
