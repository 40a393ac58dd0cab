/** The texts of one area, both languages side by side. */
export type Texts = Record<string, { fr: string; en: string }>;
