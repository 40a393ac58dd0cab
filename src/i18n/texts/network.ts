import type { Texts } from '.';

export const networkTexts = {} satisfies Texts;
