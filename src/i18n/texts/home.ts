import type { Texts } from '../texts';

/** Home, figures, advice and activity log: `accueil`, `dashboard`, `advice`, `adviceCenter`, `activityLog`. */
export const homeTexts = {} satisfies Texts;
