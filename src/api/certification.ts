import { API_BASE_URL } from './config';
import { parseJson } from './replies';
import { readBody } from './replyBody';
import { withTimeLimit } from './timeLimit';

/** Longer than that nobody looks at a spinner: the phone's own record decides then. */
const TIMEOUT_MS = 10_000;

export type CertificationStatus = 'NONE' | 'PENDING' | 'CERTIFIED' | 'REJECTED';

export interface CertificationReply {
  certificationStatus?: CertificationStatus;
  certificationReviewedAt?: string | null;
}

export interface CertificationDetails {
  status: CertificationStatus;
  reviewedAt: string | null;
}

/** What the service has decided about a business, or null without an answer. Anybody may ask. */
export async function fetchCertificationDetails(businessId: string): Promise<CertificationDetails | null> {
  try {
    const body = await withTimeLimit(TIMEOUT_MS, async (signal) =>
      readBody(
        await fetch(`${API_BASE_URL}/certification/${encodeURIComponent(businessId)}/status`, { signal }),
      ),
    );
    const reply = parseJson(body) as CertificationReply | null;
    if (typeof reply !== 'object' || reply === null) return null;
    return {
      status: reply.certificationStatus ?? 'NONE',
      reviewedAt: reply.certificationReviewedAt ?? null,
    };
  } catch {
    return null;
  }
}
