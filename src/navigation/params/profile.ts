import type { AnyParams } from './any';

export type ProfileParams = {
  BusinessProfile: {
    businessId: string;
    userId: string;
    initialMode?: 'VIEW' | 'EDIT' | 'SWITCHER' | 'CREATE';
  };
  LocationPicker: { businessId: string; userId: string; mode?: 'business' | 'personal' };
  Settings: AnyParams;
  Appearance: AnyParams;
  InviteEmployee: AnyParams;
  InviteEmployeeForm: AnyParams;
  EmployeeProfile: AnyParams;
  EditEmployeeRole: AnyParams;
  PendingInvitations: AnyParams;
  EmployeeCv: AnyParams;
  SalaireJuste: AnyParams;
};
