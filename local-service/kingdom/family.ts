/*
 * Joins codes, members, programs and the simulator to the service through three hooks, for tables,
 * demo data and paths. The demo lays the sponsorships before the programs, which get only the
 * shop's business id; the settings go to the simulator's paths alone.
 */
import type { Family } from '../family';
import { addCodePaths, createCodeTables } from './codes';
import { addKingdomDemo } from './demo';
import { addMemberPaths } from './members';
import { addProgramDemo, addProgramPaths, createProgramTables } from './programs';
import { createCirculationTable } from './simulator/circulation';
import { addSimulatorPaths } from './simulator/paths';

/** Who brought whom to the service, and what they earn by it. */
export const kingdom: Family = {
  createTables(db) {
    createCodeTables(db);
    createProgramTables(db);
    createCirculationTable(db);
  },
  addDemo(db, shop) {
    addKingdomDemo(db, shop);
    addProgramDemo(db, shop.businessId);
  },
  addPaths(paths, db, settings) {
    addCodePaths(paths, db);
    addMemberPaths(paths, db);
    addProgramPaths(paths, db);
    addSimulatorPaths(paths, db, settings);
  },
};
