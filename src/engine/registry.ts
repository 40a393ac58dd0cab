import type { EconomicObservation } from './observation';

export interface EconomicRule {
  id: string;
  version: number;
  domain: 'VENTES' | 'CREANCES' | 'MONNAIES_DUES';
  evaluate: (about: {
    businessId: string;
  }) => Promise<EconomicObservation | EconomicObservation[] | null | undefined>;
}

const rules: EconomicRule[] = [];

export function registerRule(rule: EconomicRule): void {
  rules.push(rule);
}

export const getRegisteredRules = (): readonly EconomicRule[] => rules;
