import { API_BASE_URL } from '@/api/config';
import { type Service, type ServiceOptions, startService } from '../../local-service/service';

/** Starts the service where the app under test looks for it, before the tests of a file, and ends it after them. */
export function withService(options: ServiceOptions = {}): Service {
  const service = {} as Service;
  beforeAll(async () => {
    Object.assign(service, await startService({ port: Number(new URL(API_BASE_URL).port), ...options }));
  });
  afterAll(async () => {
    await service.close();
    await forgetConnections();
  });
  return service;
}

/**
 * The next file of the same test process asks the same address. Without this moment, its first request would go over
 * a connection that has just been closed.
 */
export const forgetConnections = () => new Promise((resolve) => setTimeout(resolve, 20));
