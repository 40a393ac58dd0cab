import type { BusinessUserRow } from '@/db/rows';
import { type ApiResult, patch, post, read } from './client';

const businessPath = (businessId: string): string => `/businesses/${encodeURIComponent(businessId)}`;

/** What the user may do in a business. */
export const getMyPermissions = (
  businessId: string,
): Promise<ApiResult<{ isOwner: boolean; permissions: string[] }>> =>
  read(`${businessPath(businessId)}/my-permissions`);

/** One person's time in a business. Whoever comes back has a second one. */
export interface Employee {
  /** Of the employment, not of the person. */
  id: string;
  user_id: string;
  first_name: string;
  phone_number: string;
  photo_uri: string | null;
  role_id: string | null;
  role_name: string | null;
  position_label_snapshot: string | null;
  status: 'ACTIVE' | 'INACTIVE';
  created_at: string;
}

export const getEmployees = (businessId: string): Promise<ApiResult<{ employees: Employee[] }>> =>
  read(`${businessPath(businessId)}/employees`, ['employees']);

export const updateEmployee = (
  businessId: string,
  employeeId: string,
  changes: Partial<Pick<Employee, 'status'>>,
): Promise<ApiResult> =>
  patch(`${businessPath(businessId)}/employees/${encodeURIComponent(employeeId)}`, changes);

export interface EmployeeStats {
  salesCount: number;
  clientsServed: number;
  reviewCount: number;
  /** Says something only once there are reviews. */
  averageRating: number;
}

export const getEmployeeStats = (
  businessId: string,
  employeeUserId: string,
): Promise<ApiResult<EmployeeStats>> =>
  read(`${businessPath(businessId)}/employees/${encodeURIComponent(employeeUserId)}/stats`, [
    'salesCount',
    'clientsServed',
    'reviewCount',
  ]);

/** What several positions and people may do in a business: a change counts for all of them. */
export interface PermissionRole {
  id: string;
  name: string;
  permissions: string[];
  version_number: number;
}

export const getPermissionRoles = (businessId: string): Promise<ApiResult<{ roles: PermissionRole[] }>> =>
  read(`${businessPath(businessId)}/permission-roles`, ['roles']);

/** The `key` of `askOnce`: sent again with the same one, it makes no second one. */
export const createPermissionRole = (
  businessId: string,
  name: string,
  permissions: string[],
  key: string,
): Promise<ApiResult<{ id: string }>> =>
  post(`${businessPath(businessId)}/permission-roles`, { name, permissions }, key);

export const updatePermissionRole = (
  businessId: string,
  roleId: string,
  changes: Pick<PermissionRole, 'permissions'>,
): Promise<ApiResult> =>
  patch(`${businessPath(businessId)}/permission-roles/${encodeURIComponent(roleId)}`, changes);

export interface PermissionCatalogEntry {
  code: string;
  label: string;
  description: string;
  /** No role can be given it. */
  ownerOnly: boolean;
}

export const getPermissionCatalog = (): Promise<ApiResult<{ catalog: PermissionCatalogEntry[] }>> =>
  read('/permission-catalog', ['catalog']);

export interface JobPosition {
  id: string;
  label: string;
  default_role_id: string | null;
  default_role_permissions: string[];
}

export const getJobPositions = (businessId: string): Promise<ApiResult<{ positions: JobPosition[] }>> =>
  read(`${businessPath(businessId)}/job-positions`, ['positions']);

/** The `key` of `askOnce`: sent again with the same one, it makes no second one. */
export const createJobPosition = (
  businessId: string,
  label: string,
  roleId: string,
  key: string,
): Promise<ApiResult<{ id: string }>> =>
  post(`${businessPath(businessId)}/job-positions`, { label, roleId }, key);

export const updateJobPosition = (
  businessId: string,
  positionId: string,
  changes: { roleId: string },
): Promise<ApiResult> =>
  patch(`${businessPath(businessId)}/job-positions/${encodeURIComponent(positionId)}`, changes);

export const inviteEmployee = (
  businessId: string,
  phoneNumber: string,
  positionId: string,
  role: BusinessUserRow['role'] = 'SELLER',
): Promise<ApiResult> =>
  post(`${businessPath(businessId)}/invite-employee`, { phoneNumber, positionId, role });

export interface PendingInvitation {
  id: string;
  business_id: string;
  business_name: string;
  logo_uri: string | null;
  role: BusinessUserRow['role'];
  position_label: string | null;
}

export const getPendingInvitations = (): Promise<ApiResult<{ invitations: PendingInvitation[] }>> =>
  read('/me/pending-invitations', ['invitations']);

export const acceptInvitation = (invitationId: string): Promise<ApiResult> =>
  post(`/me/pending-invitations/${encodeURIComponent(invitationId)}/accept`);

export const declineInvitation = (invitationId: string): Promise<ApiResult> =>
  post(`/me/pending-invitations/${encodeURIComponent(invitationId)}/decline`);

export interface Employer {
  /** Of the business. */
  id: string;
  business_name: string;
}

export const getMyEmployers = (): Promise<ApiResult<{ employers: Employer[] }>> =>
  read('/me/employers', ['employers']);

export interface CvSummary {
  businessCount: number;
  reviewCount: number;
  averageRating: number;
}

export const getCvSummary = (userId: string): Promise<ApiResult<CvSummary>> =>
  read(`/users/${encodeURIComponent(userId)}/cv-summary`, ['businessCount', 'reviewCount']);

export interface CvRecord {
  firstName: string | null;
  photoUri: string | null;
  history: {
    id: string;
    business_id: string;
    business_name: string;
    logo_uri: string | null;
    role: string;
    started_at: string;
    /** Empty while the employment lasts. */
    ended_at: string | null;
  }[];
  reviews: { id: string; business_name: string; rating: number; comment: string | null }[];
  achievements: { id: string; title: string; description: string | null }[];
}

export const getEmployeeCv = (userId: string): Promise<ApiResult<CvRecord>> =>
  read(`/users/${encodeURIComponent(userId)}/cv`);

export interface SalaireJusteCalculation {
  businessId: string;
  currentMonthlySalary: number | null;
  /** What one working day costs. */
  expenseLines: { label: string; amount: number }[];
  hoursPerDay: number;
  hourlyValue: number;
  daysPerMonth: number;
}

export const createSalaireJusteCalculation = (
  calculation: SalaireJusteCalculation,
  key: string,
): Promise<ApiResult> => post('/salaire-juste/calculations', calculation, key);

export interface StoredCalculation {
  id: string;
  business_name: string;
  created_at: string;
  computed_fair_monthly_wage: number;
}

export const getSalaireJusteHistory = (): Promise<ApiResult<{ calculations: StoredCalculation[] }>> =>
  read('/salaire-juste/calculations', ['calculations']);

export interface ServerProfile {
  first_name?: string | null;
  last_name?: string | null;
  city?: string | null;
  photo_uri?: string | null;
  updated_at?: string;
}

/** What the service knows about the signed-in user. */
export const fetchMyProfile = (): Promise<ApiResult<{ user?: ServerProfile | null }>> => read('/me/profile');

/** Where the service can send this phone's notifications. */
export const savePushToken = (token: string): Promise<ApiResult> => post('/me/push-token', { token });

/** The smallest margin that the fair price keeps. */
export const getPrixJusteMinMarginRate = (): Promise<ApiResult<{ minMarginRate: number }>> =>
  read('/settings/prix-juste');
