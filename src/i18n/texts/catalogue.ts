import type { Texts } from '../texts';

/**
 * Articles, stock, restocking and expenses: `catalogue`, `article`, `articleBatch`, `articleRecipe…`, `unit`,
 * `pickImage`, `externalContent`, `stock`, `stockCard`, `reappro`, `expenseCategory`, `expenseDetail`, `expenseHistory`.
 */
export const catalogueTexts = {
  'catalogue.renameChip': { fr: 'Modifier', en: 'Edit' },
} satisfies Texts;
