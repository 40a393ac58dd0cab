import type { Texts } from '.';

export const kingdomTexts = {
  'commissionProgram.title': { fr: 'Mon programme', en: 'My program' },
} satisfies Texts;
