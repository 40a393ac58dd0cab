import type { ProfileParams } from '../params/profile';
import type { Routes } from './route';

export const profileRoutes: Routes<ProfileParams> = {
  BusinessProfile: () => require('@/screens/profile/business/BusinessProfileScreen').BusinessProfileScreen,
  LocationPicker: () => require('@/screens/profile/location/LocationPickerScreen').LocationPickerScreen,
  Settings: () => require('@/screens/profile/settings/SettingsScreen').SettingsScreen,
  Appearance: () => require('@/screens/profile/appearance/AppearanceScreen').AppearanceScreen,
  InviteEmployee: () => require('@/screens/profile/team/InviteEmployeeScreen').InviteEmployeeScreen,
  InviteEmployeeForm: () =>
    require('@/screens/profile/team/InviteEmployeeFormScreen').InviteEmployeeFormScreen,
  EmployeeProfile: () => require('@/screens/profile/team/EmployeeProfileScreen').EmployeeProfileScreen,
  EditEmployeeRole: () => require('@/screens/profile/team/EditEmployeeRoleScreen').EditEmployeeRoleScreen,
  PendingInvitations: () =>
    require('@/screens/profile/work/PendingInvitationsScreen').PendingInvitationsScreen,
  EmployeeCv: () => require('@/screens/profile/work/EmployeeCvScreen').EmployeeCvScreen,
  SalaireJuste: () => require('@/screens/profile/work/SalaireJusteScreen').SalaireJusteScreen,
};
