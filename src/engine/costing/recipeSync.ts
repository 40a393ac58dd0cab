/*
 * Turns an article's charges into recipe lines inside a single transaction. The unit cost gives
 * the number of units obtained, the charges that name a quantity and a unit become components with
 * a fresh cost, and the merged recipe replaces the stored one. If a step throws, the components
 * added before it are rolled back too.
 */
import { getDatabase } from '@/db/connection';
import { findChargeAllocations } from './chargeAllocations';
import { addComponent, findComponents, saveComponentCost } from './components';
import { findRecipe, replaceRecipe } from './recipes';
import { findUnitCost } from './unitCost';

export interface RecipeSyncResult {
  syncedCount: number;
  skippedCount: number;
}

/** Makes recipe lines of the charges that say how much they bought, by what the last batch gave. */
export async function syncRecipeFromBatchExpenses(
  businessId: string,
  articleId: string,
): Promise<RecipeSyncResult> {
  const db = await getDatabase();
  return db.transaction(async (tx) => {
    // Without a known number of units this is 0 and no charges are read, which also keeps the
    // division by `obtained` below from meeting zero.
    const obtained = (await findUnitCost(tx, articleId))?.lastQuantityObtained ?? 0;
    const allocations = obtained > 0 ? await findChargeAllocations(tx, articleId) : [];
    const eligible = allocations.flatMap(({ quantity, unitOfMeasure, ...charge }) =>
      quantity && quantity > 0 && unitOfMeasure ? [{ ...charge, quantity, unitOfMeasure }] : [],
    );
    if (eligible.length === 0) return { syncedCount: 0, skippedCount: 0 };

    const components = await findComponents(tx, businessId);
    // Starts from the stored lines, because `replaceRecipe` deletes the ones it isn't given.
    const recipe = new Map(
      (await findRecipe(tx, articleId)).map((line) => [line.component_id, line.quantity_per_unit]),
    );
    for (const { chargeLabel, allocatedAmount, quantity, unitOfMeasure } of eligible) {
      let component = components.find(({ name }) => name.toLowerCase() === chargeLabel.toLowerCase());
      if (!component) {
        component = await addComponent(tx, { businessId, name: chargeLabel, unitOfMeasure });
        // Lets a later charge with the same label, in whatever case, find this component instead
        // of adding a second.
        components.push(component);
      }
      await saveComponentCost(tx, {
        businessId,
        componentId: component.id,
        unitCost: allocatedAmount / quantity,
        source: 'MANUAL',
        confidence: 'MEDIUM',
      });
      // With 3 kg bought for 6,000 and 12 units obtained, the component costs 2,000 and the line
      // takes 0.25. A later charge for the same component overwrites this.
      recipe.set(component.id, quantity / obtained);
    }
    await replaceRecipe(
      tx,
      articleId,
      [...recipe].map(([componentId, quantityPerUnit]) => ({ componentId, quantityPerUnit })),
    );
    return { syncedCount: eligible.length, skippedCount: allocations.length - eligible.length };
  });
}
