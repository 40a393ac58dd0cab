import type { KingdomParams } from '../params/kingdom';
import type { Routes } from './route';

export const kingdomRoutes: Routes<KingdomParams> = {
  Royaume: { fr: 'Royaume', en: 'Kingdom' },
  RoyaumeMesCommerces: { fr: 'Mes commerces', en: 'My businesses' },
  RoyaumeBusinessProfile: { fr: 'Commerce du royaume', en: 'Kingdom business' },
  MonPedigree: { fr: 'Mon pedigree', en: 'My pedigree' },
  AchatsReseau: { fr: 'Achats sur le réseau', en: 'Network purchases' },
  MesCommissions: { fr: 'Mes commissions', en: 'My commissions' },
  CommissionProgramManage: { fr: 'Programme de commission', en: 'Commission program' },
  MesProgrammes: { fr: 'Mes programmes', en: 'My programs' },
  AdminLogin: { fr: 'Administration', en: 'Administration' },
  SimulatorPin: { fr: 'Simulateur', en: 'Simulator' },
  ReferralSimulator: { fr: 'Simulateur de parrainage', en: 'Referral simulator' },
};
