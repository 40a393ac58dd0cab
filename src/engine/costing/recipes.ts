/*
 * Stores recipes and yield observations, and joins them with component costs into the input of the
 * cost formulas. A recipe is written as a whole and read back line by line; `getRecipeCosts` then
 * adds to each line a weighted cost from the component's history and a yield factor from the
 * observations. The functions that take a `Tx` work inside the caller's transaction, the others
 * fetch the database themselves.
 */
import { getDatabase, type Tx } from '@/db/connection';
import { generateId, nowISO } from '@/db/ids';
import type { ArticleComponentRow } from '@/db/rows';
import { insertRow } from '@/db/writeRow';
import { getRecentCostHistory } from './components';
import { type ComponentCostInput, computeWeightedUnitCost } from './costFormulas';

// How much of each component one unit of an article takes, and how much of what was bought could be used.

export interface RecipeLine {
  componentId: string;
  quantityPerUnit: number;
}

export type StoredRecipeLine = Pick<
  ArticleComponentRow,
  'id' | 'article_id' | 'component_id' | 'quantity_per_unit'
>;

export interface YieldObservation {
  articleId: string;
  componentId: string;
  quantityBought: number;
  quantityUsable: number;
  quantityLost: number;
}

/** The whole recipe: lines that aren't given are gone. */
export async function setArticleRecipe(articleId: string, lines: readonly RecipeLine[]): Promise<void> {
  const db = await getDatabase();
  await db.transaction((tx) => replaceRecipe(tx, articleId, lines));
}

/**
 * Needs the caller's transaction: a failed insert after the delete would otherwise leave the
 * article with part of a recipe. An empty list clears the recipe. Lines get new ids and a new
 * `created_at` each time, so a line's id doesn't outlast the next save.
 */
export async function replaceRecipe(tx: Tx, articleId: string, lines: readonly RecipeLine[]): Promise<void> {
  const now = nowISO();
  await tx.run('DELETE FROM article_components WHERE article_id = ?', [articleId]);
  for (const { componentId, quantityPerUnit } of lines) {
    await insertRow(tx, 'article_components', {
      id: generateId(),
      article_id: articleId,
      component_id: componentId,
      quantity_per_unit: quantityPerUnit,
      created_at: now,
      updated_at: now,
    });
  }
}

export async function getArticleRecipe(articleId: string): Promise<StoredRecipeLine[]> {
  return findRecipe(await getDatabase(), articleId);
}

/**
 * The query sets no order, so callers must not rely on one.
 */
export const findRecipe = (tx: Tx, articleId: string): Promise<StoredRecipeLine[]> =>
  tx.all<StoredRecipeLine>(
    'SELECT id, article_id, component_id, quantity_per_unit FROM article_components WHERE article_id = ?',
    [articleId],
  );

/** The recipe with what its components cost lately. */
export async function getRecipeCosts(articleId: string): Promise<ComponentCostInput[]> {
  const lines = await getArticleRecipe(articleId);
  // The lines are looked up side by side, and `Promise.all` keeps their order; one failed lookup
  // rejects the whole call. The cost belongs to the component alone, the yield to the component
  // within this article.
  return Promise.all(
    lines.map(async ({ component_id, quantity_per_unit }) => ({
      componentId: component_id,
      quantityPerUnit: quantity_per_unit,
      unitCost: computeWeightedUnitCost(await getRecentCostHistory(component_id)),
      yieldFactor: await getAverageYieldFactor(articleId, component_id),
    })),
  );
}

/**
 * Adds a row and never merges with earlier ones; the average is worked out when it is read. The
 * three quantities are stored as given, without a check that usable and lost add up to bought.
 */
export async function recordYieldObservation(observation: YieldObservation): Promise<void> {
  await insertRow(await getDatabase(), 'article_yield_observations', {
    id: generateId(),
    article_id: observation.articleId,
    component_id: observation.componentId,
    quantity_bought: observation.quantityBought,
    quantity_usable: observation.quantityUsable,
    quantity_lost: observation.quantityLost,
    observed_at: nowISO(),
  });
}

export async function countYieldObservations(articleId: string): Promise<number> {
  const db = await getDatabase();
  // An aggregate without GROUP BY gives one row even when nothing matches, hence the `!`.
  const { count } = (await db.first<{ count: number }>(
    'SELECT count(*) AS count FROM article_yield_observations WHERE article_id = ?',
    [articleId],
  ))!;
  return count;
}

/** The part of what was bought that could be used; 1 while nobody has looked. */
export async function getAverageYieldFactor(articleId: string, componentId: string): Promise<number> {
  const db = await getDatabase();
  // `total` gives 0 where `sum` would give NULL for no rows. Summing before dividing lets big
  // purchases weigh more: 9 usable of 10 and 15 of 30 make 24 / 40 = 0.6, not the 0.7 that
  // averaging the two rates would give.
  const { bought, usable } = (await db.first<{ bought: number; usable: number }>(
    `SELECT total(quantity_bought) AS bought, total(quantity_usable) AS usable
     FROM article_yield_observations WHERE article_id = ? AND component_id = ?`,
    [articleId, componentId],
  ))!;
  return bought === 0 ? 1 : usable / bought;
}
