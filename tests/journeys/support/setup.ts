import { closeWorld, describePhones } from './world';

// Some journeys open three phones, each a browser, on a machine that may be busy.
jest.setTimeout(300_000);
afterAll(async () => {
  if ('hasFailed' in globalThis) console.error(await describePhones());
  await closeWorld();
});
