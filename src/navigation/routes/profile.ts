import type { ProfileParams } from '../params/profile';
import type { GuardedRoute, Routes } from './route';

/** The screens of the team share their right and their help. */
const forTeam = (screen: GuardedRoute['screen']): GuardedRoute => ({
  right: 'ACCES_GERER',
  guide: 'InviteEmployee',
  screen,
});

export const profileRoutes: Routes<ProfileParams> = {
  BusinessProfile: () => require('@/screens/profile/business/BusinessProfileScreen').BusinessProfileScreen,
  LocationPicker: () => require('@/screens/profile/location/LocationPickerScreen').LocationPickerScreen,
  Settings: () => require('@/screens/profile/settings/SettingsScreen').SettingsScreen,
  Appearance: () => require('@/screens/profile/appearance/AppearanceScreen').AppearanceScreen,
  InviteEmployee: forTeam(() => require('@/screens/profile/team/InviteEmployeeScreen').InviteEmployeeScreen),
  InviteEmployeeForm: forTeam(
    () => require('@/screens/profile/team/InviteEmployeeFormScreen').InviteEmployeeFormScreen,
  ),
  EmployeeProfile: forTeam(
    () => require('@/screens/profile/team/EmployeeProfileScreen').EmployeeProfileScreen,
  ),
  EditEmployeeRole: forTeam(
    () => require('@/screens/profile/team/EditEmployeeRoleScreen').EditEmployeeRoleScreen,
  ),
  PendingInvitations: () =>
    require('@/screens/profile/work/PendingInvitationsScreen').PendingInvitationsScreen,
  EmployeeCv: () => require('@/screens/profile/work/EmployeeCvScreen').EmployeeCvScreen,
  SalaireJuste: () => require('@/screens/profile/work/SalaireJusteScreen').SalaireJusteScreen,
};
