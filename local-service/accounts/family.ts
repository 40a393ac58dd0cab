/*
 * Joins the account and sign-in tables with the paths that use them, so that the service can set
 * up both as one family.
 */
import type { Family } from '../family';
import { createAccountTables } from './accounts';
import { addAuthPaths } from './auth';
import { addMePaths } from './me';
import { createSignInTable } from './repeatedSignIn';

/** Who people are and how they sign in. */
export const accounts: Family = {
  createTables(db) {
    createAccountTables(db);
    createSignInTable(db);
  },
  addPaths(paths, db, settings) {
    addAuthPaths(paths, db, settings);
    addMePaths(paths, db);
  },
};
