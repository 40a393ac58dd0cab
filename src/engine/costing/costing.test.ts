import type { Database } from '@/db/connection';
import { insertRow } from '@/db/writeRow';
import { createArticle } from '@/services/catalogue/articles';
import { createShop, emptyDatabase, type Shop } from '../../../tests/support/database';
import { addSale } from '../../../tests/support/sales';
import { computeArticleEconomics } from './articleEconomics';
import { computeAverageBatchUnitCost, recordBatchProduction } from './batchProductions';
import {
  createComponent,
  getComponentsForBusiness,
  getRecentCostHistory,
  hasRecentPriceIncrease,
  recordComponentCost,
  renameKnownComponentUnit,
} from './components';
import { computeMargin, computeMaterialCost, computeWeightedUnitCost } from './costFormulas';
import { computeAverageDailySales } from './dailySales';
import { syncRecipeFromBatchExpenses } from './recipeSync';
import { getArticleRecipe, recordYieldObservation, setArticleRecipe } from './recipes';
import { simulateScenario } from './simulation';
import { computeCombinedPath, generateSmartScenarios } from './smartScenarios';
import { recordUnitCostChange } from './unitCost';

let db: Database;
let shop: Shop;
let cake: Awaited<ReturnType<typeof createArticle>>;

beforeEach(async () => {
  db = await emptyDatabase();
  shop = await createShop();
  cake = await createArticle({
    businessId: shop.businessId,
    createdByUserId: shop.userId,
    articleType: 'PRODUCT',
    name: 'Gâteau',
    sellingPrice: 500,
  });
});

const component = async (name: string, ...costs: number[]) => {
  const { id } = await createComponent({ businessId: shop.businessId, name, unitOfMeasure: 'kg' });
  for (const unitCost of costs) await addCost(id, unitCost);
  return id;
};
const addCost = (componentId: string, unitCost: number, businessId = shop.businessId) =>
  recordComponentCost({ businessId, componentId, unitCost, source: 'MANUAL', confidence: 'MEDIUM' });
const batch = (totalCost: number, quantityProduced: number) =>
  recordBatchProduction({ businessId: shop.businessId, articleId: cake.id, totalCost, quantityProduced });
const recipe = async () =>
  (await getArticleRecipe(cake.id)).map((line) => [line.component_id, line.quantity_per_unit]);

test('the weight of prices, what a recipe needs, and a price of 0', () => {
  const prices = (...list: [number, 'LOW' | 'MEDIUM' | 'HIGH'][]) =>
    computeWeightedUnitCost(list.map(([unit_cost, confidence]) => ({ unit_cost, confidence })));
  expect(prices([100, 'HIGH'], [80, 'LOW'])).toBeCloseTo(97.142857);
  expect(prices([120, 'MEDIUM'], [100, 'LOW'], [90, 'HIGH'])).toBe(106.25);
  expect(prices()).toBeNull();
  const line = (unitCost: number | null, yieldFactor: number) => [
    { componentId: 'a', quantityPerUnit: 0.2, unitCost, yieldFactor },
  ];
  expect([line(1500, 0.8), line(1500, 0), line(null, 1)].map(computeMaterialCost)).toEqual([375, 300, 0]);
  expect(computeMargin(50, 0)).toMatchObject({ marginAmount: -50, marginRate: 0 });
});

test('a new price is the outcome of the last one, and counts also where that cannot be noted', async () => {
  const flour = await component('Farine', 500, 600);
  expect(
    await db.all('SELECT estimator_id, predicted_value, observed_value FROM estimator_accuracy_log'),
  ).toEqual([{ estimator_id: `component-cost-${flour}`, predicted_value: 500, observed_value: 600 }]);
  jest.spyOn(console, 'warn').mockImplementation();
  await addCost(flour, 650, 'unknown business');
  expect((await getRecentCostHistory(flour)).map((cost) => cost.unit_cost)).toEqual([650, 600, 500]);

  expect(await hasRecentPriceIncrease(flour)).toBe(true);
  await db.run('UPDATE component_cost_history SET effective_from = ?', [
    new Date(Date.now() - 8 * 86_400_000).toISOString(),
  ]);
  expect(await hasRecentPriceIncrease(flour)).toBe(false);
  await addCost(flour, 650);
  expect(await hasRecentPriceIncrease(flour)).toBe(false);
});

test('a unit is renamed on archived components too', async () => {
  const flour = await component('Farine');
  await db.run(`UPDATE economic_components SET status = 'ARCHIVED'`);
  await renameKnownComponentUnit(shop.businessId, 'kg', 'kilo');
  expect(await db.all('SELECT id, unit_of_measure FROM economic_components')).toEqual([
    { id: flour, unit_of_measure: 'kilo' },
  ]);
});

test('a recipe that cannot be saved whole leaves the old one', async () => {
  const flour = await component('Farine');
  const sugar = await component('Sucre');
  await setArticleRecipe(cake.id, [{ componentId: flour, quantityPerUnit: 0.2 }]);
  const broken = [
    { componentId: sugar, quantityPerUnit: 0.1 },
    { componentId: 'unknown', quantityPerUnit: 1 },
  ];
  await expect(setArticleRecipe(cake.id, broken)).rejects.toThrow();
  expect(await recipe()).toEqual([[flour, 0.2]]);
  await setArticleRecipe(cake.id, broken.slice(0, 1));
  expect(await recipe()).toEqual([[sugar, 0.1]]);
});

test('what an article costs: by batches, by its recipe, by what of it could be used', async () => {
  const economics = () => computeArticleEconomics(cake.id);
  expect(await computeArticleEconomics('unknown')).toBeNull();
  await batch(100, 0);
  expect(await economics()).toEqual({
    articleId: cake.id,
    maturityLevel: 1,
    margin: null,
    operationalCostPerSale: 0,
    fullMargin: null,
  });
  await batch(10_000, 40);
  await batch(6000, 20);
  expect(await economics()).toMatchObject({
    maturityLevel: 2,
    margin: { materialCost: expect.closeTo(266.67, 2) },
  });
  for (let i = 0; i < 5; i++) await batch(300, 1);
  expect(await computeAverageBatchUnitCost(cake.id)).toBe(300);

  const flour = await component('Farine', 800);
  const eggs = await component('Oeufs', 1200);
  await setArticleRecipe(cake.id, [
    { componentId: flour, quantityPerUnit: 0.25 },
    { componentId: eggs, quantityPerUnit: 0.05 },
  ]);
  expect(await economics()).toMatchObject({ maturityLevel: 3, margin: { materialCost: 260 } });
  await recordYieldObservation({
    articleId: cake.id,
    componentId: eggs,
    quantityBought: 10,
    quantityUsable: 8,
    quantityLost: 2,
  });
  expect(await economics()).toMatchObject({
    maturityLevel: 4,
    margin: { materialCost: 275, marginAmount: 225, marginRate: 0.45 },
  });

  const simulated = await simulateScenario(cake.id, {
    componentCostOverrides: { [flour]: 1200, [eggs]: null },
    sellingPriceOverride: 600,
    quantitySoldOverride: 30,
  });
  expect(simulated).toMatchObject({ margin: { materialCost: 300, marginRate: 0.5 }, projectedProfit: 9000 });
  expect(simulated!.comparedToReal!.marginRateDelta).toBeCloseTo(0.05);
  expect(await simulateScenario(cake.id, { sellingPriceOverride: 0 })).toMatchObject({
    margin: { sellingPrice: 0, marginRate: 0 },
    projectedProfit: null,
  });
});

test('charges with their quantities become the recipe, or nothing changes', async () => {
  const gas = await component('gaz');
  const flour = await component('Farine');
  await setArticleRecipe(cake.id, [{ componentId: flour, quantityPerUnit: 0.2 }]);
  const charge = (id: string, label: string, quantity: number | null, status = 'ACTIVE') =>
    insertRow(db, 'article_charge_allocations', {
      id,
      article_id: cake.id,
      business_id: shop.businessId,
      charge_label: label,
      allocation_method: 'PER_BATCH',
      allocated_amount: 2000,
      quantity,
      unit_of_measure: 'kg',
      status,
      created_at: `2026-12-0${id}`,
    });
  await charge('1', 'Gaz', 4);
  await charge('2', 'Transport', null);
  await charge('3', 'Œufs', 10);
  await charge('4', 'ŒUFS', 5);
  await charge('5', 'Gaz', 50, 'SUPERSEDED');
  const sync = () => syncRecipeFromBatchExpenses(shop.businessId, cake.id);
  expect(await sync()).toEqual({ syncedCount: 0, skippedCount: 0 });

  await recordUnitCostChange({
    articleId: cake.id,
    businessId: shop.businessId,
    newValue: 300,
    reasonCode: 'INITIAL_ESTIMATE',
    precisionLevel: 'INITIAL',
    lastQuantityObtained: 50,
  });
  expect(await sync()).toEqual({ syncedCount: 3, skippedCount: 1 });
  const components = await getComponentsForBusiness(shop.businessId);
  expect(components.map(({ name }) => name)).toEqual(['Farine', 'gaz', 'Œufs']);
  const eggs = components[2]!.id;
  expect(await recipe()).toEqual([
    [flour, 0.2],
    [gas, 0.08],
    [eggs, 0.1],
  ]);
  expect((await getRecentCostHistory(eggs)).map((cost) => cost.unit_cost)).toEqual([400, 200]);
});

test('ways to a better margin', () => {
  expect(computeCombinedPath(280, 360)).toEqual({
    priceIncrease: 20,
    costDecrease: 20,
    newPrice: 380,
    newCost: 260,
  });
  expect(computeCombinedPath(280, 400)).toBeNull();
  const scenarios = (price: number, averageDailySales: number | null, ...dearer: string[]) =>
    generateSmartScenarios({
      cost: 280,
      price,
      averageDailySales,
      components: [
        { name: 'Eau', hasRecentPriceIncrease: false },
        ...dearer.map((name) => ({ name, hasRecentPriceIncrease: true })),
      ],
    }).map((one) => [one.id, one.suggestedValue, one.projectedMarginAmount, one.descriptionVars]);
  expect(scenarios(360, 6, 'Farine')).toEqual([
    ['HEALTHY_PRICE', 400, 120, {}],
    ['PRICE_INCREASE_ALERT', 0, 0, { name: 'Farine' }],
    ['SELL_MORE', 1, 80, {}],
  ]);
  expect(scenarios(400, 7.5, 'Farine', 'Sucre')).toEqual([
    ['PRICE_INCREASE_ALERT', 0, 0, { names: 'Farine, Sucre' }],
    ['SELL_MORE', 2, 120, {}],
  ]);
  expect(scenarios(400, null)).toEqual([]);
});

test('how many are sold on a day that sells any', async () => {
  const sell = (daysAgo: number, status?: 'CANCELLED') =>
    addSale(shop, [cake], { date: new Date(Date.now() - daysAgo * 86_400_000).toISOString(), status });
  expect(await computeAverageDailySales(cake.id)).toBeNull();
  await sell(2);
  await sell(2);
  await sell(5);
  await sell(5, 'CANCELLED');
  await sell(31);
  expect(await computeAverageDailySales(cake.id)).toBe(1.5);
});
