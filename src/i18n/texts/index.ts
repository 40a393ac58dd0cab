import { catalogueTexts } from './catalogue';
import { commonTexts } from './common';
import { homeTexts } from './home';
import { profileTexts } from './profile';
import { salesTexts } from './sales';
import { shellTexts } from './shell';
import { shopTexts } from './shop';
import { signinTexts } from './signin';

/** The texts of one area, both languages side by side. */
export type Texts = Record<string, { fr: string; en: string }>;

/** Every text of the app by its key. */
export const TRANSLATIONS = {
  ...commonTexts,
  ...shellTexts,
  ...signinTexts,
  ...homeTexts,
  ...catalogueTexts,
  ...salesTexts,
  ...shopTexts,
  ...profileTexts,
};

export type TextKey = keyof typeof TRANSLATIONS;
