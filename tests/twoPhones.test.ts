import { withService } from './support/service';
import { CODE, closeTheDay, liveAMoment, openShop, pullEverything } from './twoPhones/days';
import { findFaults } from './twoPhones/records';

const service = withService({ code: CODE });

/**
 * `SEED=… STEPS=… npx jest tests/twoPhones` tries another run, or a longer one. These two meet every fault found so
 * far: a phone's clock that is behind, sales that leave before they are sent or arrive in parts, numbers given twice,
 * records that stay away from the next person on the phone, a sale of which the service refused a part for a while.
 */
const seeds = process.env.SEED ? [Number(process.env.SEED)] : [9, 737_208];
const steps = Number(process.env.STEPS ?? 200);

jest.setTimeout(600_000);

test.each(seeds)('two phones end with the same records, seed %d', async (seed) => {
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  const shop = await openShop(service, seed);
  try {
    for (let step = 0; step < steps; step++) await liveAMoment(shop);
    await closeTheDay(shop);
    expect(findFaults(shop)).toEqual([]);
    await pullEverything(shop);
    expect(findFaults(shop)).toEqual([]);
  } catch (error) {
    console.log(`SEED=${seed} STEPS=${steps}\n${shop.diary.join('\n')}`);
    throw error;
  }
});
