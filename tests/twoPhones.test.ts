import { changeRecord } from '../local-service/records';
import { withService } from './support/service';
import { ADMINISTRATOR } from './twoPhones/areas/simulator';
import {
  CODE,
  changeRightsAndClocks,
  closeTheDay,
  findLockedOut,
  liveAMoment,
  makeItHard,
  openShop,
  pullEverything,
  tryAllRights,
} from './twoPhones/days';
import { findWrongFigures } from './twoPhones/figures';
import { findFaults } from './twoPhones/records';
import { findMiscounted, liveAWeek } from './twoPhones/week';

const service = withService({ code: CODE, administrator: ADMINISTRATOR });

/**
 * `SEED=… STEPS=… npx jest tests/twoPhones` tries another run, or a longer one. Try some after a change of the deeds,
 * which makes another life of each seed. Such runs have found: a phone's clock that is behind, sales that leave before
 * they are sent or arrive in parts, numbers given twice, records that stay away from the next person on the phone, a
 * sale of which the service refused a part for a while, a sale cancelled by somebody who may not see its debt.
 */
const seedsOr = (...fixed: number[]): number[] => (process.env.SEED ? [Number(process.env.SEED)] : fixed);
const steps = Number(process.env.STEPS ?? 200);

jest.setTimeout(600_000);

/** A verified one: of others nobody buys at the price of an offer. */
async function openVerifiedShop(seed: number, isHard = false) {
  const shop = await openShop(service, seed, { isHard, sendsByItself: true });
  changeRecord(service.db, 'BUSINESS', shop.businessId, { certification_status: 'CERTIFIED' });
  return shop;
}

async function live(seed: number, rightsAndClocksChange: boolean): Promise<void> {
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  const shop = await openVerifiedShop(seed);
  try {
    for (let step = 0; step < steps; step++) {
      if (rightsAndClocksChange) changeRightsAndClocks(shop);
      await liveAMoment(shop);
    }
    await closeTheDay(shop);
    expect(findFaults(shop)).toEqual([]);
    if (rightsAndClocksChange) {
      expect(await tryAllRights(shop)).toEqual([]);
      await closeTheDay(shop);
    }
    await pullEverything(shop);
    expect(findFaults(shop)).toEqual([]);
    expect(await findWrongFigures(shop)).toEqual([]);
  } catch (error) {
    console.log(`SEED=${seed} STEPS=${steps}\n${shop.diary.join('\n')}`);
    throw error;
  }
}

test.each(seedsOr(9, 737_208))('two phones end with the same records, seed %d', (seed) => live(seed, false));

test.each(seedsOr(1))('also while rights and clocks change, seed %d', (seed) => live(seed, true));

/** `npm run longer` lives 50 of each, with 500 steps. */
const [firstSeed, seeds] = [Number(process.env.SEED ?? 1), Number(process.env.SEEDS ?? 2)];
const longerSeeds = Array.from({ length: seeds }, (_, index) => firstSeed + index);

test.each(longerSeeds)(
  'three phones outlive an ill service, wrong clocks and a neighbour, seed %d',
  async (seed) => {
    jest.spyOn(console, 'warn').mockImplementation(() => {});
    const shop = await openVerifiedShop(seed, true);
    try {
      for (let step = 0; step < steps; step++) {
        changeRightsAndClocks(shop);
        await makeItHard(shop);
        await liveAMoment(shop);
        expect(await findLockedOut(shop)).toEqual([]);
      }
      await closeTheDay(shop);
      // A phone that was off while the service's clock was set back can't know what it has missed.
      await pullEverything(shop);
      await closeTheDay(shop);
      expect(findFaults(shop)).toEqual([]);
    } catch (error) {
      console.log(`SEED=${seed} STEPS=${steps}\n${shop.diary.join('\n')}`);
      throw error;
    }
  },
);

test.each(longerSeeds)(
  'three phones, one of them without a line until its user is removed, agree with what went through hands, seed %d',
  async (seed) => {
    jest.spyOn(console, 'warn').mockImplementation(() => {});
    const week = await liveAWeek(service, seed, Math.ceil(steps / 6));
    try {
      expect([...findMiscounted(week), ...findFaults(week.shop)]).toEqual([]);
    } catch (error) {
      console.log(`SEED=${seed} STEPS=${steps}\n${week.shop.diary.join('\n')}`);
      throw error;
    }
  },
);
