import { type ApiResult, post, put, read, remove } from './client';

// What a business pays to those who recommend it. Rates are fractions; they may come as texts.

const programPath = (programId: string): string => `/commission-programs/${encodeURIComponent(programId)}`;

/** A program as its members see it. */
export interface CommissionProgram {
  id: string;
  name: string;
  /** Who runs it. */
  business_id: string;
  business_name: string;
  commission_rate: number | string;
  /** "PENDING" while the invitation waits for an answer. */
  status: string;
  boutique_slug: string | null;
}

/** The programs in which the user takes part, or the business given. */
export const getMyCommissionPrograms = (
  identityId?: string,
): Promise<ApiResult<{ programs: CommissionProgram[] }>> =>
  read(`/me/commission-programs${identityId ? `?identityId=${identityId}` : ''}`, ['programs']);

/** A link by which a sale of these articles counts for whoever recommended them. */
export const createCommissionProgramLink = (
  programId: string,
  items: { articleId: string; quantity: number }[],
  identityId?: string,
): Promise<ApiResult<{ linkToken: string }>> =>
  post(`${programPath(programId)}/links`, { items, identityId });

/** A program as the business that runs it sees it. */
export interface OwnProgram {
  id: string;
  name: string;
  commission_rate: number | string;
  /** Of any status. */
  member_count?: number;
}

export const getBusinessCommissionPrograms = (
  businessId: string,
): Promise<ApiResult<{ programs: OwnProgram[] }>> =>
  read(`/businesses/${businessId}/commission-programs`, ['programs']);

/** The `key` of `askOnce`: sent again with the same one, it stays one program. */
export const createCommissionProgram = (
  businessId: string,
  name: string,
  commissionRate: number,
  key: string,
): Promise<ApiResult> => post(`/businesses/${businessId}/commission-programs`, { name, commissionRate }, key);

export const updateCommissionProgram = (
  programId: string,
  name: string,
  commissionRate: number,
): Promise<ApiResult> => put(programPath(programId), { name, commissionRate });

export const archiveCommissionProgram = (programId: string): Promise<ApiResult> =>
  remove(programPath(programId));

/** A person, or a business when it has a `business_name`. */
export interface ProgramMember {
  id: string;
  /** "ACTIVE" once the invitation is accepted. */
  status: string;
  business_name: string | null;
  business_logo_uri: string | null;
  first_name: string | null;
  phone_number: string;
  user_photo_uri: string | null;
}

export const getCommissionProgramMembers = (
  programId: string,
): Promise<ApiResult<{ members: ProgramMember[] }>> => read(`${programPath(programId)}/members`, ['members']);

/** The same `key` as in `createCommissionProgram`. */
export const addCommissionProgramMember = (
  programId: string,
  member: { phoneNumber: string } | { businessId: string },
  key: string,
): Promise<ApiResult> => post(`${programPath(programId)}/members`, member, key);

export interface BusinessNameMatch {
  id: string;
  business_name: string;
  logo_uri: string | null;
  city: string | null;
}

export const searchBusinessesByName = (
  text: string,
  excludeBusinessId?: string,
): Promise<ApiResult<{ businesses: BusinessNameMatch[] }>> =>
  read(
    `/businesses/search-by-name?q=${encodeURIComponent(text)}${excludeBusinessId ? `&excludeBusinessId=${excludeBusinessId}` : ''}`,
    ['businesses'],
  );

/** An invitation of another business to its program. */
export interface ProgramInvitation {
  id: string;
  program_id: string;
  program_name: string;
  commission_rate: number | string;
  inviting_business_name: string;
  inviting_business_logo_uri: string | null;
}

export const getBusinessCommissionInvitationsReceived = (
  businessId: string,
): Promise<ApiResult<{ invitations: ProgramInvitation[] }>> =>
  read(`/businesses/${businessId}/commission-invitations-received`, ['invitations']);

/** For the business given, or for the user. */
export const respondToProgramInvitation = (
  programId: string,
  accept: boolean,
  businessId?: string,
): Promise<ApiResult> => post(`${programPath(programId)}/members/respond`, { accept, businessId });
