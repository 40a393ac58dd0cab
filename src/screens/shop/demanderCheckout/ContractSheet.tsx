import { useTranslation } from '@/i18n/I18nProvider';
import { formatDateFull } from '@/services/dates';
import { BottomSheet } from '@/ui/BottomSheet';
import { HeroButton } from '@/ui/buttons';
import { formatServiceDuration } from '@/ui/format';
import { AmountRow } from '@/ui/notices';
import { RefundRule } from '@/ui/RefundRule';
import { AText } from '@/ui/text';
import { useAmountFormat } from '@/ui/useAmountFormat';
import { NOW } from './slots';
import type { ServiceCheckout } from './useDemanderCheckout';

interface ContractSheetProps {
  visible: boolean;
  onClose: () => void;
  checkout: ServiceCheckout;
}

/** What the buyer binds themself to by reserving. */
export function ContractSheet({ visible, onClose, checkout }: ContractSheetProps) {
  const { t, language } = useTranslation();
  const money = useAmountFormat();
  const { lines, day, time, isStartup, terms } = checkout;
  const { durationMinutes, depositAmount, totalAmount } = terms.terms;
  const hour = time === NOW ? null : time;
  return (
    <BottomSheet visible={visible} onClose={onClose}>
      <AText w={700} size="title" accessibilityRole="header" style={{ marginBottom: 10 }}>
        {t('demanderCheckout.contractModalTitle')}
      </AText>
      <AmountRow label={t('demanderCheckout.contractModalService')} value={lines[0]?.article.name ?? '—'} />
      <AmountRow
        label={t('demanderCheckout.contractModalDate')}
        value={day ? formatDateFull(day.getTime(), language) : '—'}
      />
      {!isStartup && <AmountRow label={t('demanderCheckout.contractModalTime')} value={hour ?? '—'} />}
      <AmountRow
        label={t('demanderCheckout.contractModalDuration')}
        value={formatServiceDuration(durationMinutes, t)}
      />
      <AmountRow label={t('demanderCheckout.contractModalPrice')} value={money(totalAmount)} />
      <AmountRow label={t('demanderCheckout.contractModalDeposit')} value={money(depositAmount)} />
      <AmountRow
        label={t('demanderCheckout.contractModalRemaining')}
        value={money(Math.max(0, totalAmount - depositAmount))}
      />
      {isStartup ? <StartupRules deposit={money(depositAmount)} /> : <UsualRules checkout={checkout} />}
      <HeroButton
        label={t('demanderCheckout.contractModalClose')}
        onPress={onClose}
        style={{ marginTop: 20 }}
      />
    </BottomSheet>
  );
}

function UsualRules({ checkout }: Pick<ContractSheetProps, 'checkout'>) {
  const { t } = useTranslation();
  const money = useAmountFormat();
  const { refundPercentage, delayHours: hours, depositAmount } = checkout.terms.terms;
  const refund = (percentage: number) =>
    t('demanderCheckout.contractModalYouGetBack', {
      amount: money((depositAmount * percentage) / 100),
      percentage,
    });
  return (
    <>
      <RefundRule title={t('demanderCheckout.contractModalBeforeDelay', { hours })} text={refund(100)} />
      <RefundRule
        isBad
        title={t('demanderCheckout.contractModalAfterDelay', { hours })}
        text={refund(refundPercentage)}
      />
      <AText size="message" style={{ marginTop: 12 }}>
        {t('demanderCheckout.contractModalIfBusinessCancels', { amount: money(depositAmount) })}
      </AText>
    </>
  );
}

function StartupRules({ deposit: amount }: { deposit: string }) {
  const { t } = useTranslation();
  return (
    <>
      <RefundRule
        title={t('orderStatus.startupContractBeforeSpendTitle')}
        text={t('orderStatus.startupContractFullRefund', { amount })}
      />
      <RefundRule
        isBad
        title={t('orderStatus.startupContractAfterSpendTitle')}
        text={t('orderStatus.startupContractPartialRefund', { amount })}
      />
      <RefundRule
        title={t('orderStatus.startupContractBusinessCancelTitle')}
        text={t('orderStatus.startupContractBusinessCancelPossible')}
      />
    </>
  );
}
