import type { EconomicObservationRow } from '@/db/rows';

/** A situation that deserves the owner's attention. */
export interface EconomicObservation {
  /** Made of the rule and the thing observed: the same situation is always the same record. */
  deterministicKey: string;
  sourceEngine: string;
  ruleId: string;
  ruleVersion: number;
  observationType: EconomicObservationRow['observation_type'];
  /** From 0 to 100. */
  severity: number;
  confidence: EconomicObservationRow['confidence'];
  /** Where to deal with it: a `screen` and what that screen is opened with. */
  target?: { screen: string } & Record<string, unknown>;
  /** The facts that its wording needs. */
  payload?: Record<string, unknown>;
  explanationChain?: string[];
}
