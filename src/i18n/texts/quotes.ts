import type { Texts } from '.';

export const quotesTexts = {} satisfies Texts;
