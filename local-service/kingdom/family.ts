import type { Family } from '../family';
import { addCodePaths, createCodeTables } from './codes';
import { addMemberPaths } from './members';

/** Who brought whom to the service, and what they earn by it. */
export const kingdom: Family = {
  createTables(db) {
    createCodeTables(db);
  },
  addPaths(paths, db) {
    addCodePaths(paths, db);
    addMemberPaths(paths, db);
  },
};
