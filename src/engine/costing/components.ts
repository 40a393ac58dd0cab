import { getDatabase, type Tx } from '@/db/connection';
import { generateId, nowISO } from '@/db/ids';
import type { ComponentCostHistoryRow, EconomicComponentRow } from '@/db/rows';
import { insertRow } from '@/db/writeRow';
import { saveOutcome, savePrediction } from '../learning';

// What the business makes its articles of, and what that has cost. It stays on the phone.

export type Component = Pick<
  EconomicComponentRow,
  'id' | 'business_id' | 'name' | 'unit_of_measure' | 'status'
>;

export type ComponentCost = Pick<
  ComponentCostHistoryRow,
  'id' | 'component_id' | 'unit_cost' | 'effective_from' | 'source' | 'confidence'
>;

export interface NewComponent {
  businessId: string;
  name: string;
  unitOfMeasure: string;
}

export interface NewComponentCost extends Pick<ComponentCost, 'source' | 'confidence'> {
  businessId: string;
  componentId: string;
  unitCost: number;
}

const RECENT_MS = 7 * 86_400_000;

export async function createComponent(component: NewComponent): Promise<Component> {
  return addComponent(await getDatabase(), component);
}

export async function addComponent(
  tx: Tx,
  { businessId, name, unitOfMeasure }: NewComponent,
): Promise<Component> {
  const now = nowISO();
  const component: Component = {
    id: generateId(),
    business_id: businessId,
    name,
    unit_of_measure: unitOfMeasure,
    status: 'ACTIVE',
  };
  await insertRow(tx, 'economic_components', { ...component, created_at: now, updated_at: now });
  return component;
}

export async function getComponentsForBusiness(businessId: string): Promise<Component[]> {
  return findComponents(await getDatabase(), businessId);
}

export const findComponents = (tx: Tx, businessId: string): Promise<Component[]> =>
  tx.all<Component>(
    `SELECT id, business_id, name, unit_of_measure, status FROM economic_components
     WHERE business_id = ? AND status = 'ACTIVE' ORDER BY name`,
    [businessId],
  );

export async function renameComponent(componentId: string, name: string): Promise<void> {
  const db = await getDatabase();
  await db.run('UPDATE economic_components SET name = ?, updated_at = ? WHERE id = ?', [
    name,
    nowISO(),
    componentId,
  ]);
}

export async function getKnownComponentUnits(businessId: string): Promise<string[]> {
  const db = await getDatabase();
  const rows = await db.all<{ unit: string }>(
    `SELECT DISTINCT unit_of_measure AS unit FROM economic_components
     WHERE business_id = ? AND status = 'ACTIVE' AND unit_of_measure <> ''`,
    [businessId],
  );
  return rows.map(({ unit }) => unit);
}

/** On archived components too: they may come back. */
export async function renameKnownComponentUnit(
  businessId: string,
  oldUnit: string,
  newUnit: string,
): Promise<void> {
  const db = await getDatabase();
  await db.run(
    'UPDATE economic_components SET unit_of_measure = ?, updated_at = ? WHERE business_id = ? AND unit_of_measure = ?',
    [newUnit, nowISO(), businessId, oldUnit],
  );
}

export async function recordComponentCost(cost: NewComponentCost): Promise<void> {
  const db = await getDatabase();
  await db.transaction((tx) => saveComponentCost(tx, cost));
}

export async function saveComponentCost(tx: Tx, cost: NewComponentCost): Promise<void> {
  const now = nowISO();
  await learnFromCost(tx, cost);
  await insertRow(tx, 'component_cost_history', {
    id: generateId(),
    component_id: cost.componentId,
    unit_cost: cost.unitCost,
    effective_from: now,
    source: cost.source,
    confidence: cost.confidence,
    created_at: now,
  });
}

/** The last price foretold the new one. A price counts also where that can't be noted. */
async function learnFromCost(tx: Tx, { businessId, componentId, unitCost }: NewComponentCost): Promise<void> {
  const [latest] = await findLatestCosts(tx, componentId, 1);
  if (!latest) return;
  try {
    const prediction = await savePrediction(
      tx,
      businessId,
      `component-cost-${componentId}`,
      latest.unit_cost,
    );
    await saveOutcome(tx, prediction, unitCost);
  } catch (error) {
    console.warn('The accuracy of a component cost was not noted', error);
  }
}

/** The newest first. */
export async function getRecentCostHistory(componentId: string, limit = 5): Promise<ComponentCost[]> {
  return findLatestCosts(await getDatabase(), componentId, limit);
}

const findLatestCosts = (tx: Tx, componentId: string, limit: number): Promise<ComponentCost[]> =>
  tx.all<ComponentCost>(
    `SELECT id, component_id, unit_cost, effective_from, source, confidence FROM component_cost_history
     WHERE component_id = ? ORDER BY effective_from DESC, rowid DESC LIMIT ?`,
    [componentId, limit],
  );

/** Whether the price of the last seven days is higher than the one before. */
export async function hasRecentPriceIncrease(componentId: string): Promise<boolean> {
  const [latest, before] = await getRecentCostHistory(componentId, 2);
  if (!latest || !before) return false;
  return Date.parse(latest.effective_from) >= Date.now() - RECENT_MS && latest.unit_cost > before.unit_cost;
}
