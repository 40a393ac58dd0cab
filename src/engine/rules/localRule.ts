import type { EconomicObservation } from '../observation';
import type { EconomicRule } from '../registry';

type Finding = Omit<
  EconomicObservation,
  'sourceEngine' | 'ruleId' | 'ruleVersion' | 'observationType' | 'confidence'
> &
  Partial<Pick<EconomicObservation, 'observationType'>>;

/** A rule that looks at the records on this phone; what it finds is certain, and a risk if it says nothing else. */
export const localRule = (
  { id, domain }: Pick<EconomicRule, 'id' | 'domain'>,
  find: (businessId: string) => Promise<Finding[]>,
): EconomicRule => ({
  id,
  version: 1,
  domain,
  async evaluate({ businessId }) {
    const findings = await find(businessId);
    return findings.map((finding) => ({
      observationType: 'RISK',
      ...finding,
      sourceEngine: domain,
      ruleId: id,
      ruleVersion: 1,
      confidence: 'HIGH',
    }));
  },
});
