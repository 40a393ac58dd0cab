import type {
  adminLogin,
  adminVerify2FA,
  checkDepositStatus,
  depositReal,
  getContinuousStatus,
  getReferralSimulationSummary,
  runReferralSimulation,
  stopContinuousCirculation,
  withdrawReferralSimulation,
} from '@/api/admin';
import { findAccount } from '../../accounts/accounts';
import type { ServiceDatabase } from '../../database';
import type { ServiceSettings } from '../../family';
import type { Paths, VisitorCall } from '../../paths';
import { type Refusal, refuse } from '../../refusals';
import { doOnce } from '../../repeated';
import { accounts, balanceOf } from '../../wallet/ledger';
import { hearOperators } from '../../wallet/operators';
import { openAdministration } from './administration';
import { circulate, getContinuous, readRound, startContinuous, stopContinuous } from './circulation';
import { type Asked, countPending, deposit, refuseIfMeantAnew, withdraw } from './funds';

const SIMULATION = '/admin/referral-simulation';
const DEPOSIT = `${SIMULATION}/deposit`;
const WITHDRAW = `${SIMULATION}/withdraw`;

const tokenOf = ({ header }: VisitorCall): string | null =>
  header('Authorization')?.replace(/^Bearer /, '') ?? null;

/** The referral simulation: money of its founder alone, moved by administrators who know its code. */
export function addSimulatorPaths({ anyone }: Paths, db: ServiceDatabase, settings: ServiceSettings): void {
  const administration = openAdministration(settings);

  anyone.post<typeof adminLogin>('/admin/auth/login', ({ body }) =>
    administration.signIn(body.username, body.password),
  );
  anyone.post<typeof adminVerify2FA>('/admin/auth/login/verify-2fa', ({ body }) => ({
    token: administration.verifySmsCode(body.pendingToken, body.code),
  }));
  anyone.post<object>('/admin/auth/login/resend-2fa', ({ body }) => {
    administration.sendAgain(body.pendingToken);
    return {};
  });
  anyone.post<object>(`${SIMULATION}/verify-pin`, (call) => {
    administration.verifyPin(tokenOf(call), call.body.pin);
    return {};
  });

  /** For whoever knows the simulator's code. */
  const inSimulator =
    <Answer>(answer: (call: VisitorCall) => Answer) =>
    (call: VisitorCall): Answer => {
      administration.refuseUnlessSimulating(tokenOf(call));
      hearOperators(db);
      return answer(call);
    };

  /** The same about one founder: any person with an account. */
  const ofFounder = <Answer>(answer: (founderId: string, call: VisitorCall) => Answer) =>
    inSimulator((call) => {
      const founderId = String(call.body.founderIdentityId ?? call.query('founderIdentityId'));
      if (!findAccount(db, 'user_id', founderId)) throw refuse(404, 'Fondateur introuvable.');
      return answer(founderId, call);
    });

  /** The same for real money: a repeated key gets its first reply, unless the `check` refuses it. */
  const once = <Answer>(
    path: string,
    move: (db: ServiceDatabase, asked: Asked) => Answer,
    check?: (db: ServiceDatabase, asked: Asked) => Refusal | null,
  ) =>
    ofFounder((founderId, { body, header }) => {
      const key = header('Idempotency-Key');
      const asked = { founderId, key, amount: body.amount };
      const work = () => move(db, asked);
      return (
        check?.(db, asked) ?? (key ? (doOnce(db, { userId: founderId, key, path }, work) as Answer) : work())
      );
    });

  anyone.get<typeof getReferralSimulationSummary>(
    `${SIMULATION}/summary`,
    ofFounder((founderId) => ({ accruedBalance: balanceOf(db, accounts.simulation(founderId)) })),
  );
  anyone.post<typeof depositReal>(DEPOSIT, once(DEPOSIT, deposit));
  anyone.get<typeof checkDepositStatus>(
    `${SIMULATION}/deposit-status`,
    ofFounder((founderId) => ({ stillPending: countPending(db, founderId) })),
  );
  anyone.post<typeof withdrawReferralSimulation>(WITHDRAW, once(WITHDRAW, withdraw, refuseIfMeantAnew));

  anyone.post<typeof runReferralSimulation>(
    `${SIMULATION}/run`,
    ofFounder((founderId, { body }) => circulate(db, founderId, readRound(body))),
  );
  anyone.post<object>(
    `${SIMULATION}/continuous/start`,
    ofFounder((founderId, { body }) => {
      startContinuous(db, founderId, body.maxHops);
      return {};
    }),
  );
  anyone.post<typeof stopContinuousCirculation>(
    `${SIMULATION}/continuous/stop`,
    inSimulator(() => ({ totalHopsRun: stopContinuous(db) })),
  );
  anyone.get<typeof getContinuousStatus>(
    `${SIMULATION}/continuous/status`,
    inSimulator(() => getContinuous(db)),
  );
  // What was put in stays: it can only be withdrawn.
  anyone.post<object>(
    `${SIMULATION}/reset`,
    ofFounder((founderId) => {
      stopContinuous(db, founderId);
      return {};
    }),
  );
}
