import type { KingdomParams } from '../params/kingdom';
import type { Routes } from './route';

export const kingdomRoutes: Routes<KingdomParams> = {
  Royaume: () => require('@/screens/kingdom/royaume/RoyaumeScreen').RoyaumeScreen,
  RoyaumeMesCommerces: () =>
    require('@/screens/kingdom/royaumeMesCommerces/RoyaumeMesCommercesScreen').RoyaumeMesCommercesScreen,
  RoyaumeBusinessProfile: () =>
    require('@/screens/kingdom/royaumeBusinessProfile/RoyaumeBusinessProfileScreen')
      .RoyaumeBusinessProfileScreen,
  MonPedigree: () => require('@/screens/kingdom/monPedigree/MonPedigreScreen').MonPedigreScreen,
  AchatsReseau: () => require('@/screens/kingdom/achatsReseau/AchatsReseauScreen').AchatsReseauScreen,
  MesCommissions: () => require('@/screens/kingdom/mesCommissions/MesCommissionsScreen').MesCommissionsScreen,
  CommissionProgramManage: {
    right: 'ACCES_GERER',
    screen: () =>
      require('@/screens/kingdom/commissionProgramManage/CommissionProgramManageScreen')
        .CommissionProgramManageScreen,
  },
  MesProgrammes: () => require('@/screens/kingdom/mesProgrammes/MesProgrammesScreen').MesProgrammesScreen,
  AdminLogin: () => require('@/screens/kingdom/adminLogin/AdminLoginScreen').AdminLoginScreen,
  SimulatorPin: () => require('@/screens/kingdom/simulatorPin/SimulatorPinScreen').SimulatorPinScreen,
  ReferralSimulator: () =>
    require('@/screens/kingdom/referralSimulator/ReferralSimulatorScreen').ReferralSimulatorScreen,
};
