import type { CertificationDetails } from '@/api/certification';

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
