import type { ComponentType } from 'react';

/** Loads a built screen's component; a screen that is not built yet has only its title. */
export type Route = (() => ComponentType) | { fr: string; en: string };

/** The routes of one area: each that has parameters. */
export type Routes<Params> = Record<keyof Params, Route>;
