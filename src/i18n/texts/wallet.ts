import type { Texts } from '.';

export const walletTexts = {} satisfies Texts;
