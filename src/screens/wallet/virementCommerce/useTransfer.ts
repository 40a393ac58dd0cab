import { useEffect, useState } from 'react';
import { Keyboard } from 'react-native';
import { isRecent, isUnheard, listAsked, UNTIL_ANSWERED } from '@/api/once';
import { getWalletOverview, transferToBusiness } from '@/api/wallet';
import { useTranslation } from '@/i18n/I18nProvider';
import { useParams } from '@/navigation/useNavigation';
import { getBusinessesByOwner } from '@/services/accounts/businesses';
import { useSorimoConfirm } from '@/ui/confirm';
import { showAnswer } from '@/ui/showAnswer';
import { useSubmission } from '@/ui/useSubmission';
import { formatFrancs, readFrancs } from '../labels';
import { useAnswer } from '../useAnswer';
import { useMoneyMove } from '../useMoneyMove';

const LEAST = 100;
const PURPOSE = 'wallet-transfer';

/** Money from the wallet into the balance of a business that the person owns. */
export function useTransfer() {
  const { t } = useTranslation();
  const { userId } = useParams<'VirementCommerce'>();
  const { data: overview, ask: readOverview } = useAnswer(getWalletOverview);
  const withdrawable = overview?.withdrawable;
  const [businesses, setBusinesses] = useState<{ id: string; name: string }[]>([]);
  const [chosen, setChosen] = useState<string>();
  const [typed, setTyped] = useState('');
  const [transferred, setTransferred] = useState<{ amount: number; earlier: string | null }>();
  const { busy, error, submit } = useSubmission();
  const moveOnce = useMoneyMove();
  const confirm = useSorimoConfirm();

  useEffect(() => readOverview(), [userId]);
  useEffect(
    () =>
      showAnswer(getBusinessesByOwner(userId), (rows) =>
        setBusinesses(rows.map(({ id, business_name: name }) => ({ id, name }))),
      ),
    [userId],
  );

  const amount = readFrancs(typed);
  const businessId = businesses.length === 1 ? businesses[0]!.id : chosen;
  const isOverLimit = withdrawable !== undefined && amount > withdrawable;

  /** The same amount again is the same transfer. Another one comes on top of what may have arrived unheard. */
  const isWantedToo = async (subject: string): Promise<boolean> => {
    const sent = await listAsked<{ amount: number }, unknown>(PURPOSE, `${userId}-${businessId}-`);
    const other = sent.find((asked) => asked.subject !== subject && isUnheard(asked) && isRecent(asked));
    return (
      !other?.about ||
      confirm({
        icon: 'alert-circle-outline',
        tone: 'danger',
        title: t('walletTransfer.maybeSentTitle'),
        message: t('walletTransfer.maybeSent', {
          sent: formatFrancs(other.about.amount),
          new: formatFrancs(amount),
        }),
        confirmLabel: t('walletTransfer.transfer'),
        cancelLabel: t('common.wait'),
      })
    );
  };

  const transfer = () => {
    Keyboard.dismiss();
    if (!businessId) return;
    void submit(async () => {
      const subject = `${userId}-${businessId}-${amount}`;
      if (!(await isWantedToo(subject))) return;
      const wish = { purpose: PURPOSE, subject, about: { amount }, lastsMs: UNTIL_ANSWERED };
      const send = async (key: string) => {
        const answer = await transferToBusiness(businessId, amount, key);
        // Nothing in the reply is needed: to hear that it has been done is enough.
        return answer.success ? { ...answer, data: {} } : answer;
      };
      try {
        const { earlier } = await moveOnce(wish, send, t('walletTransfer.impossible'));
        setTransferred({ amount, earlier });
      } catch (failure) {
        // The money may have gone although no answer came.
        readOverview();
        throw failure;
      }
    });
  };

  return {
    withdrawable,
    businesses,
    businessId,
    choose: setChosen,
    typed,
    setTyped,
    amount,
    isOverLimit,
    canTransfer: businessId !== undefined && amount >= LEAST && !isOverLimit,
    transfer,
    busy,
    error,
    transferred,
  };
}

export type Transfer = ReturnType<typeof useTransfer>;
