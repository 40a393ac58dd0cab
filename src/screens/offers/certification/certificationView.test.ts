import type { CertificationStatus } from '@/api/certification';
import { certificationView } from './certificationView';

test.each<[CertificationStatus | null, string, boolean, string]>([
  ['CERTIFIED', 'PENDING', false, 'CERTIFIED'],
  ['PENDING', 'NONE', false, 'PENDING'],
  ['REJECTED', 'PENDING', false, 'PENDING'],
  ['REJECTED', 'REJECTED', false, 'REJECTED'],
  ['REJECTED', 'REJECTED', true, 'CHECKLIST'],
  [null, 'PENDING', false, 'PENDING'],
  [null, 'REJECTED', false, 'CHECKLIST'],
  [null, 'CERTIFIED', false, 'CERTIFIED'],
  ['NONE', 'CERTIFIED', false, 'CERTIFIED'],
])('the service says %s, the phone %s, applying again %s: %s', (status, stored, applyingAgain, view) => {
  const server = status && { status, reviewedAt: null };
  expect(certificationView(server, stored, applyingAgain)).toBe(view);
});
