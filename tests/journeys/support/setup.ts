import { closeWorld } from './world';

jest.setTimeout(90_000);
afterAll(closeWorld);
