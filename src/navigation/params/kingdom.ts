import type { AnyParams } from './any';

/** The signed-in user, whose kingdom it is. */
interface OfPerson {
  userId: string;
}

export type MemberFilter = 'ALL' | 'ACTIVE' | 'FOLLOW' | 'NEW';

export type KingdomParams = {
  Royaume: OfPerson & { businessId?: string };
  RoyaumeMesCommerces: OfPerson & { initialFilter?: MemberFilter };
  /** A business of the user's kingdom. */
  RoyaumeBusinessProfile: { memberId: string };
  MonPedigree: OfPerson;
  AchatsReseau: OfPerson;
  MesCommissions: OfPerson;
  CommissionProgramManage: AnyParams;
  MesProgrammes: AnyParams;
  AdminLogin: AnyParams;
  SimulatorPin: AnyParams;
  ReferralSimulator: AnyParams;
};
