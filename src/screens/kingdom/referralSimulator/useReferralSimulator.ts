import { useEffect, useState } from 'react';
import * as admin from '@/api/admin';
import { HOUR_MS, UNTIL_ANSWERED } from '@/api/once';
import { translate } from '@/i18n/translate';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { getSimulatorSettings, saveSimulatorSettings } from '@/services/accounts/users';
import { formatDateTime } from '@/services/dates';
import { useSorimoConfirm } from '@/ui/confirm';
import { friendlyError } from '@/ui/friendlyError';
import { useOutcomeDialogs } from '@/ui/outcomeDialogs';
import { showAnswer } from '@/ui/showAnswer';
import { readAmount } from '@/ui/typedAmounts';
import { useAskOnce } from '@/ui/useAskOnce';
import { useSubmission } from '@/ui/useSubmission';
import { useTicks } from '@/ui/useTicks';
import { answerOf } from '../AdminPage';
import {
  FIRST_SETTINGS,
  formatMoney,
  readSettings,
  readWhole,
  type SimulatorSettings,
  type TypedSettings,
  typedOf,
} from './settings';

const POLL_MS = 4000;
const MOST_PASSES = 10_000_000;

export type Panel = 'deposit' | 'sell' | 'withdraw';

/** The founder's money in the simulation, and what goes on with it. */
export function useReferralSimulator() {
  const { userId } = useParams<'ReferralSimulator'>();
  const navigation = useNavigation();
  const confirm = useSorimoConfirm();
  const { tellSuccess } = useOutcomeDialogs();
  const askOnce = useAskOnce();

  const [settings, setSettings] = useState<TypedSettings>(typedOf(FIRST_SETTINGS));
  const [available, setAvailable] = useState(0);
  const [pendingDeposits, setPendingDeposits] = useState(0);
  const [lastRun, setLastRun] = useState<admin.ReferralSimulationOutcome>();
  const [continuous, setContinuous] = useState({ active: false, totalHopsRun: 0 });
  const [cap, setCap] = useState(String(MOST_PASSES));
  const [panel, setPanel] = useState<Panel>();
  const [depositText, setDepositText] = useState('');
  const [withdrawalText, setWithdrawalText] = useState('');
  const [error, setError] = useState<string | null>(null);

  // Each may be under way beside the others; what goes wrong is said in one place.
  const running = useSubmission();
  const depositing = useSubmission();
  const checking = useSubmission();
  const withdrawing = useSubmission();
  const switching = useSubmission();
  const attempt = (action: typeof running, work: () => Promise<unknown>) =>
    action.submit(() => work().catch((failure) => setError(friendlyError(failure))));

  const refresh = async () => {
    const summary = await admin.getReferralSimulationSummary(userId);
    if (summary.data) setAvailable(summary.data.accruedBalance);
    const deposits = await admin.checkDepositStatus(userId);
    if (deposits.data) setPendingDeposits(deposits.data.stillPending);
  };

  useEffect(() => {
    void refresh();
    return showAnswer(getSimulatorSettings(userId), (stored) => {
      if (stored) setSettings(typedOf({ ...FIRST_SETTINGS, ...(stored as Partial<SimulatorSettings>) }));
    });
  }, [userId]);

  useTicks(POLL_MS, async () => {
    const { data } = await admin.getContinuousStatus();
    if (data) setContinuous(data);
  });

  const run = () => {
    setError(null);
    return attempt(running, async () => {
      const chosen = readSettings(settings);
      await saveSimulatorSettings(userId, chosen);
      const request = { ...chosen, founderIdentityId: userId, commissionRate: chosen.commissionRate / 100 };
      setLastRun(answerOf(await admin.runReferralSimulation(request), 'Erreur.'));
      setPanel(undefined);
      await refresh();
    });
  };

  const deposit = () => {
    const amount = readAmount(depositText);
    if (amount === null || amount <= 0) return setError('Montant de dépôt invalide.');
    setError(null);
    return attempt(depositing, async () => {
      const wish = {
        purpose: 'simulator-deposit',
        subject: `${userId}-${amount}`,
        needsReply: true,
        lastsMs: HOUR_MS,
      };
      const reply = await askOnce(wish, (key) => admin.depositReal(userId, amount, key));
      if (reply.errorCode === 'NUMBER_MISSING') {
        void offerNumber(reply.errorMessage);
        return;
      }
      const { message } = answerOf(reply, 'Erreur pendant le dépôt.');
      void tellSuccess('Demande envoyée', withEarlier(message, reply.earlier)).then(() => {
        setDepositText('');
        setPanel(undefined);
      });
    });
  };

  /** The money comes from the founder's own number and goes back there. */
  const offerNumber = async (message: string | undefined) => {
    const isWanted = await confirm({
      title: translate('fr', 'payoutInfo.title'),
      message,
      confirmLabel: translate('fr', 'payoutInfo.configureButton'),
      cancelLabel: 'Annuler',
    });
    if (isWanted) navigation.navigate('PayoutInfo');
  };

  const withdraw = async () => {
    const amount = withdrawalText.trim() ? readAmount(withdrawalText) : undefined;
    if (amount === null || (amount !== undefined && amount <= 0)) {
      return setError('Montant de retrait invalide.');
    }
    setError(null);
    const isMeant = await confirm({
      title: `Retirer ${formatMoney(amount ?? available, 'XOF')} ?`,
      message: "C'est de l'argent réel.",
      confirmLabel: 'Retirer',
      cancelLabel: 'Annuler',
    });
    if (!isMeant) return;
    return attempt(withdrawing, async () => {
      // Whatever is asked for next means the same withdrawal, until the service has answered.
      const wish = { purpose: 'simulator-withdrawal', subject: userId, lastsMs: UNTIL_ANSWERED };
      const reply = await askOnce({ ...wish, needsReply: true }, (key) =>
        admin.withdrawReferralSimulation(userId, amount, key),
      );
      const { withdrawnAmount } = answerOf(reply, 'Erreur pendant le retrait.');
      const sent = `${formatMoney(withdrawnAmount, settings.currency)} envoyé via Fedapay.`;
      void tellSuccess('Retrait envoyé', withEarlier(sent, reply.earlier)).then(() => {
        setWithdrawalText('');
        setPanel(undefined);
        return refresh();
      });
    });
  };

  const start = () =>
    attempt(switching, async () => {
      const { success, errorMessage } = await admin.startContinuousCirculation(
        userId,
        readWhole(cap) || MOST_PASSES,
      );
      if (!success) throw new Error(errorMessage ?? 'Erreur au démarrage du mode continu.');
      setContinuous((known) => ({ ...known, active: true }));
    });

  const stop = () =>
    attempt(switching, async () => {
      const { data } = await admin.stopContinuousCirculation();
      setContinuous((known) => ({ active: false, totalHopsRun: data?.totalHopsRun ?? known.totalHopsRun }));
      await refresh();
    });

  return {
    settings,
    change: (changes: Partial<TypedSettings>) => setSettings({ ...settings, ...changes }),
    available,
    pendingDeposits,
    error,
    panel,
    toggle: (pressed: Panel) => setPanel(pressed === panel ? undefined : pressed),
    lastRun,
    run: { start: run, busy: running.busy },
    deposit: { text: depositText, setText: setDepositText, start: deposit, busy: depositing.busy },
    check: { start: () => attempt(checking, refresh), busy: checking.busy },
    withdrawal: {
      text: withdrawalText,
      setText: setWithdrawalText,
      start: withdraw,
      busy: withdrawing.busy,
    },
    continuous: { ...continuous, cap, setCap, start, stop, busy: switching.busy },
  };
}

export type Simulator = ReturnType<typeof useReferralSimulator>;

/** Whoever comes back to a request whose reply was lost must not take it for a second one. */
const withEarlier = (message: string, earlier?: string): string =>
  earlier
    ? `${message} ${translate('fr', 'wallet.askedEarlier', { date: formatDateTime(earlier, 'fr') })}`
    : message;
