import type { CertificationDetails } from '@/api/certification';
import type { BusinessRow } from '@/db/rows';

export type CertificationView = 'CHECKLIST' | 'PENDING' | 'CERTIFIED' | 'REJECTED';

/** Which view fits what the service says, what the phone holds, and whether somebody is applying again. */
export function certificationView(
  server: CertificationDetails | null,
  stored: string | null | undefined,
  applyingAgain: boolean,
): CertificationView {
  if (server?.status === 'CERTIFIED') return 'CERTIFIED';
  if (server?.status === 'PENDING' || stored === 'PENDING') return 'PENDING';
  if (server?.status === 'REJECTED') return applyingAgain ? 'CHECKLIST' : 'REJECTED';
  // Offline, a verified business must not be asked to apply again: it would lose its badge by doing so.
  return stored === 'CERTIFIED' ? 'CERTIFIED' : 'CHECKLIST';
}

/**
 * The service's answer, unless the phone has since been told that the business is verified: one kept from the last visit
 * would send it back to the checklist.
 */
export function currentAnswer(
  server: CertificationDetails | null,
  business: Pick<BusinessRow, 'certification_status' | 'certification_reviewed_at'> | null,
): CertificationDetails | null {
  const verifiedAt = business?.certification_status === 'CERTIFIED' && business.certification_reviewed_at;
  return verifiedAt && verifiedAt > (server?.reviewedAt ?? '') ? null : server;
}
