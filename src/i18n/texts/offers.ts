import type { Texts } from '.';

export const offersTexts = {} satisfies Texts;
