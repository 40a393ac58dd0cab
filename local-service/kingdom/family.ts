import type { Family } from '../family';
import { addCodePaths, createCodeTables } from './codes';

/** Who brought whom to the service, and what they earn by it. */
export const kingdom: Family = {
  createTables(db) {
    createCodeTables(db);
  },
  addPaths(paths, db) {
    addCodePaths(paths, db);
  },
};
