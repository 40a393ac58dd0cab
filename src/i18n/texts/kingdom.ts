import type { Texts } from '.';

export const kingdomTexts = {} satisfies Texts;
