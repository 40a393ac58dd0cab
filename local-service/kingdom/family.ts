import type { Family } from '../family';
import { addCodePaths, createCodeTables } from './codes';
import { addKingdomDemo } from './demo';
import { addMemberPaths } from './members';

/** Who brought whom to the service, and what they earn by it. */
export const kingdom: Family = {
  createTables(db) {
    createCodeTables(db);
  },
  addDemo: addKingdomDemo,
  addPaths(paths, db) {
    addCodePaths(paths, db);
    addMemberPaths(paths, db);
  },
};
