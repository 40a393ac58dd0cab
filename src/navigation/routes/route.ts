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

/** Loads a screen's component when it is first opened. */
export type Route = Load | GuardedRoute;

/** The routes of one area: each that has parameters. */
export type Routes<Params> = Record<keyof Params, Route>;

export const loaderOf = (route: Route): Load => (typeof route === 'function' ? route : route.screen);
