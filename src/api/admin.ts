import type { ApiResult } from './client';
import { API_BASE_URL } from './config';
import { CONNECTION_FAILED, fieldOf, isDecision } from './replies';

// The service's administrators, who sign in apart from the app's users and can run the referral simulation.

/** In memory alone: it ends with the app, and is in no log. */
let adminToken = '';

export const setAdminToken = (token: string): void => {
  adminToken = token;
};

export const hasAdminToken = (): boolean => adminToken !== '';

interface AdminRequest {
  method?: 'GET' | 'POST';
  body?: object;
  /** Of `askOnce`, for what moves money. */
  key?: string;
}

/** Asks the service something as an administrator. Without a time limit, and without a copy for a dead line. */
export async function adminFetch<Data>(
  path: string,
  { method = 'GET', body, key }: AdminRequest = {},
): Promise<ApiResult<Data>> {
  let response: Response;
  let text: string;
  try {
    response = await fetch(API_BASE_URL + path, {
      method,
      headers: {
        'Content-Type': 'application/json',
        ...(adminToken && { Authorization: `Bearer ${adminToken}` }),
        ...(key && { 'Idempotency-Key': key }),
      },
      body: body && JSON.stringify(body),
    });
    text = await response.text();
  } catch {
    return { success: false, errorMessage: CONNECTION_FAILED };
  }
  let data: unknown;
  try {
    data = JSON.parse(text);
  } catch (error) {
    return { success: false, errorMessage: (error as Error).message };
  }
  if (response.ok) return { success: true, data: data as Data };
  const words = [fieldOf(data, 'error'), fieldOf(data, 'errorMessage'), 'Erreur inconnue.'];
  const code = fieldOf(data, 'code');
  return {
    success: false,
    errorMessage: words.find((text): text is string => typeof text === 'string' && text !== ''),
    // For `askOnce`: without it nobody would know whether money may still be on its way.
    ...(typeof code === 'string' && isDecision(response.status) && { errorCode: code }),
  };
}

const SIMULATION = '/admin/referral-simulation';

const post = <Data>(path: string, body?: object, key?: string): Promise<ApiResult<Data>> =>
  adminFetch(path, { method: 'POST', body, key });

export interface AdminLoginResult {
  /** The token comes only for the code that was sent to `maskedPhone`. */
  needs2FA?: boolean;
  pendingToken?: string;
  maskedPhone?: string;
  token?: string;
}

export const adminLogin = (username: string, password: string): Promise<ApiResult<AdminLoginResult>> =>
  post('/admin/auth/login', { username, password });

export const adminVerify2FA = (pendingToken: string, code: string): Promise<ApiResult<{ token: string }>> =>
  post('/admin/auth/login/verify-2fa', { pendingToken, code });

export const adminResend2FA = (pendingToken: string): Promise<ApiResult> =>
  post('/admin/auth/login/resend-2fa', { pendingToken });

/** Until then the token moves no money. */
export const verifySimulatorPin = (pin: string): Promise<ApiResult> =>
  post(`${SIMULATION}/verify-pin`, { pin });

const ofFounder = (path: string, founderIdentityId: string) =>
  `${SIMULATION}/${path}?founderIdentityId=${encodeURIComponent(founderIdentityId)}`;

/** One run: the founder's money goes round between made-up businesses, and a share of each pass is commission. */
export interface ReferralSimulationRun {
  founderIdentityId: string;
  businessCount: number;
  /** A fraction. */
  commissionRate: number;
  hopCount: number;
  currency: string;
}

export interface ReferralSimulationOutcome {
  businessCount: number;
  totalCycles: number;
  totalVolume: number;
  totalCommission: number;
}

export const runReferralSimulation = (
  run: ReferralSimulationRun,
): Promise<ApiResult<ReferralSimulationOutcome>> => post(`${SIMULATION}/run`, run);

/** `accruedBalance`: what the founder has put in and not taken out again, in F CFA. */
export const getReferralSimulationSummary = (
  founderIdentityId: string,
): Promise<ApiResult<{ accruedBalance: number }>> => adminFetch(ofFounder('summary', founderIdentityId));

/** Waits for the founder's yes on the phone. */
export const depositReal = (
  founderIdentityId: string,
  amount: number,
  key: string,
): Promise<ApiResult<{ message: string }>> =>
  post(`${SIMULATION}/deposit`, { founderIdentityId, amount }, key);

export const checkDepositStatus = (founderIdentityId: string): Promise<ApiResult<{ stillPending: number }>> =>
  adminFetch(ofFounder('deposit-status', founderIdentityId));

/** Everything without an amount. */
export const withdrawReferralSimulation = (
  founderIdentityId: string,
  amount: number | undefined,
  key: string,
): Promise<ApiResult<{ withdrawnAmount: number }>> =>
  post(`${SIMULATION}/withdraw`, { founderIdentityId, amount }, key);

/** The service goes on by itself, until it is stopped or has made `maxHops` passes. */
export const startContinuousCirculation = (founderIdentityId: string, maxHops: number): Promise<ApiResult> =>
  post(`${SIMULATION}/continuous/start`, { founderIdentityId, maxHops });

export const stopContinuousCirculation = (): Promise<ApiResult<{ totalHopsRun: number }>> =>
  post(`${SIMULATION}/continuous/stop`);

export const getContinuousStatus = (): Promise<ApiResult<{ active: boolean; totalHopsRun: number }>> =>
  adminFetch(`${SIMULATION}/continuous/status`);

export const resetReferralSimulation = (founderIdentityId: string): Promise<ApiResult> =>
  post(`${SIMULATION}/reset`, { founderIdentityId });
