import { CONNECTION_FAILED } from '@/api/replies';

const NETWORK_FAILURE =
  /network request failed|failed to fetch|network error|timeout|timed out|aborted|econn|enotfound|unable to resolve/i;

/** What to tell the user about an error. The services' own errors are already sentences meant for the user. */
export function friendlyError(error: unknown): string {
  const message = error instanceof Error ? error.message : String(error);
  return NETWORK_FAILURE.test(message) ? CONNECTION_FAILED : message;
}
