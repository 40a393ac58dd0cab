import { TestEnvironment } from 'jest-environment-node';

/** Tells what runs after a journey that it has failed. */
export default class JourneyEnvironment extends TestEnvironment {
  async handleTestEvent({ name }: { name: string }): Promise<void> {
    if (name === 'test_fn_failure') this.global.hasFailed = true;
  }
}
