import type { Family } from '../family';
import { createAccountTables } from './accounts';
import { addAuthPaths } from './auth';
import { addMePaths } from './me';

/** Who people are and how they sign in. */
export const accounts: Family = {
  createTables: createAccountTables,
  addPaths(paths, db, settings) {
    addAuthPaths(paths, db, settings);
    addMePaths(paths, db);
  },
};
