import type { AnyParams } from './any';

export type ProfileParams = {
  BusinessProfile: {
    businessId: string;
    userId: string;
    initialMode?: 'VIEW' | 'EDIT' | 'SWITCHER' | 'CREATE';
  };
  LocationPicker: { businessId: string; userId: string; mode?: 'business' | 'personal' };
  Settings: { businessId: string; userId: string };
  Appearance: undefined;
  InviteEmployee: AnyParams;
  InviteEmployeeForm: AnyParams;
  EmployeeProfile: AnyParams;
  EditEmployeeRole: AnyParams;
  PendingInvitations: AnyParams;
  EmployeeCv: AnyParams;
  SalaireJuste: AnyParams;
};
