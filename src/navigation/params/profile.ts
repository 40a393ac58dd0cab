/** Who manages which business. */
interface TeamParams {
  businessId: string;
  userId: string;
}

export type ProfileParams = {
  BusinessProfile: {
    businessId: string;
    userId: string;
    initialMode?: 'VIEW' | 'EDIT' | 'SWITCHER' | 'CREATE';
  };
  LocationPicker: { businessId: string; userId: string; mode?: 'business' | 'personal' };
  /** `edit`: opens at once what the person has come to change; `leadsBack`: once that is saved. */
  Settings: { businessId: string; userId: string; edit?: 'phone'; leadsBack?: boolean };
  Appearance: undefined;
  InviteEmployee: TeamParams;
  InviteEmployeeForm: TeamParams;
  EmployeeProfile: TeamParams & { employeeUserId: string };
  EditEmployeeRole: TeamParams & { roleId: string; roleName: string };
  PendingInvitations: undefined;
  EmployeeCv: { userId: string };
  SalaireJuste: { userId: string };
};
