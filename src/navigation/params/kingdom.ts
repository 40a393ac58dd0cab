import type { AnyParams } from './any';

export type KingdomParams = {
  Royaume: AnyParams;
  RoyaumeMesCommerces: AnyParams;
  RoyaumeBusinessProfile: AnyParams;
  MonPedigree: AnyParams;
  AchatsReseau: AnyParams;
  MesCommissions: AnyParams;
  CommissionProgramManage: AnyParams;
  MesProgrammes: AnyParams;
  AdminLogin: AnyParams;
  SimulatorPin: AnyParams;
  ReferralSimulator: AnyParams;
};
