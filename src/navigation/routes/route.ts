import type { ComponentType } from 'react';
import type { PermissionCode } from '@/services/accounts/permissionCodes';

type Load = () => ComponentType;

/** A screen for those who hold a right, or one of several. The frame round all screens checks it. */
export interface GuardedRoute {
  right: PermissionCode | readonly PermissionCode[];
  screen: Load;
  /** The help that whoever is turned away gets; without it, that of the route's name. */
  guide?: string;
}

/** Loads a built screen's component; a screen that is not built yet has only its title. */
export type Route = Load | GuardedRoute | { fr: string; en: string };

/** The routes of one area: each that has parameters. */
export type Routes<Params> = Record<keyof Params, Route>;

/** What loads the route's screen, once there is one. */
export function loaderOf(route: Route): Load | undefined {
  if (typeof route === 'function') return route;
  return 'screen' in route ? route.screen : undefined;
}
