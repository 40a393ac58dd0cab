/*
 * Checks, in two tables, which view wins when service and phone disagree, and when an answer from
 * the service is outdated.
 */
import type { CertificationStatus } from '@/api/certification';
import { certificationView, currentAnswer } from './certificationView';

// In the third row a request pending on the phone outranks the service's refusal.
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
  // A null status stands for having no answer at all, not for an answer without a status.
  const server = status && { status, reviewedAt: null };
  expect(certificationView(server, stored, applyingAgain)).toBe(view);
});

// A verification four days newer than the refusal discards it; one three days older does not. An
// answer without a date counts as older than any dated verification.
test.each<[CertificationStatus, string | null, string, string | null, boolean]>([
  ['REJECTED', '2027-03-01', 'CERTIFIED', '2027-03-05', false],
  ['PENDING', null, 'CERTIFIED', '2027-03-05', false],
  ['REJECTED', '2027-03-08', 'CERTIFIED', '2027-03-05', true],
  ['REJECTED', '2027-03-01', 'PENDING', '2027-03-01', true],
  ['CERTIFIED', '2027-03-05', 'NONE', null, true],
])(
  '%s of %s, while the phone says %s of %s: still counts, %s',
  (status, reviewedAt, stored, storedAt, counts) => {
    const business = { certification_status: stored, certification_reviewed_at: storedAt };
    expect(currentAnswer({ status, reviewedAt }, business as never) !== null).toBe(counts);
  },
);
