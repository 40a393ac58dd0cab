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
  /** Of the business that runs the programs. */
  CommissionProgramManage: OfPerson & { businessId: string };
  /** Of the business given, or of the user. */
  MesProgrammes: { businessId?: string; userId?: string } | undefined;
  /** The administrators' way to the simulator; the person is its founder. */
  AdminLogin: OfPerson;
  SimulatorPin: OfPerson;
  ReferralSimulator: OfPerson;
};
