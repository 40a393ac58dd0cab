import { CONNECTION_FAILED } from '@/api/replies';

const NETWORK_FAILURE =
  /network request failed|failed to fetch|network error|timeout|timed out|aborted|\beconn|enotfound|unable to resolve/i;

/** The words of the browser, of SQLite and of the phone's file system. */
const NO_ROOM = /quotaexceeded|quota exceeded|disk is full|enospc|no space left/i;

/** What SQLite says of worn storage, and at times of a full phone. */
const NO_ACCESS = /disk i\/o error/i;

/** What to tell the user about an error. The services' own errors are already sentences meant for the user. */
export function friendlyError(error: unknown): string {
  const message = error instanceof Error ? error.message : String(error);
  if (NO_ROOM.test(message)) return 'Le téléphone est plein. Libérez de la place, puis réessayez.';
  if (NO_ACCESS.test(message)) {
    return "Le téléphone n'arrive pas à lire ou à écrire ses données. Libérez de la place, puis réessayez.";
  }
  return NETWORK_FAILURE.test(message) ? CONNECTION_FAILED : message;
}
