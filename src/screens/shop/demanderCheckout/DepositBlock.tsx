import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { OutlineButton } from '@/ui/buttons';
import { CheckMark } from '@/ui/CheckMark';
import { AmountRow, Notice } from '@/ui/notices';
import { Press } from '@/ui/press';
import { GlassCard } from '@/ui/screen';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { useAmountFormat } from '@/ui/useAmountFormat';
import { AddMoneyButton } from '../checkout/parts';
import type { Buyer } from '../checkout/WithBuyer';
import { ContractSheet } from './ContractSheet';
import type { ServiceCheckout } from './useDemanderCheckout';

interface DepositBlockProps {
  buyer: Buyer;
  checkout: ServiceCheckout;
}

/** What a reservation costs now, out of which purse, and on what terms. */
export function DepositBlock({ buyer, checkout }: DepositBlockProps) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const money = useAmountFormat();
  const formatF = useAmountFormat('XOF');
  const { balance, terms } = checkout;
  const { depositAmount, totalAmount } = terms.terms;
  const purse = buyer.isPersonal
    ? t('demanderCheckout.paidFromWallet')
    : t('demanderCheckout.paidFromBalance', { name: buyer.name });
  return (
    <>
      <GlassCard>
        <AmountRow
          big
          label={t('demanderCheckout.depositNow')}
          value={money(depositAmount)}
          color={palette.brand}
        />
        <AmountRow
          label={t('demanderCheckout.onSite')}
          value={money(Math.max(0, totalAmount - depositAmount))}
        />
        <AText size="detail" style={{ color: palette.muted }}>
          {balance === undefined ? purse : `${purse} · ${t('checkout.balance')} ${formatF(balance)}`}
        </AText>
      </GlassCard>
      {balance !== undefined && balance < depositAmount && (
        <>
          <Notice tone="amber">{t('demanderCheckout.balanceTooLow')}</Notice>
          {buyer.isPersonal && <AddMoneyButton />}
        </>
      )}
      <Acceptance checkout={checkout} />
      {terms.changed && <Notice tone="amber">{t('demanderCheckout.contractRulesChanged')}</Notice>}
    </>
  );
}

function Acceptance({ checkout }: Pick<DepositBlockProps, 'checkout'>) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const { accepted, accept, status, reload } = checkout.terms;
  const [isOpen, setIsOpen] = useState(false);
  if (status === 'failed') {
    return (
      <>
        <Notice tone="amber">{t('demanderCheckout.contractRulesError')}</Notice>
        <OutlineButton label={t('common.retry')} onPress={reload} style={styles.add} />
      </>
    );
  }
  const label = t('demanderCheckout.contractAcceptLabel');
  return (
    <>
      <Press
        role="checkbox"
        label={label}
        aria-checked={accepted}
        disabled={status === 'loading'}
        onPress={accept}
        style={styles.row}
      >
        <CheckMark checked={accepted} />
        <AText size="message" style={styles.label}>
          {label}
        </AText>
      </Press>
      <Press
        role="link"
        label={t('demanderCheckout.contractReadLink')}
        disabled={status === 'loading'}
        onPress={() => setIsOpen(true)}
        style={styles.link}
      >
        <AText w={600} size="message" style={{ color: palette.brand, textDecorationLine: 'underline' }}>
          {t('demanderCheckout.contractReadLink')}
        </AText>
      </Press>
      <ContractSheet visible={isOpen} onClose={() => setIsOpen(false)} checkout={checkout} />
    </>
  );
}

const styles = StyleSheet.create({
  add: { marginTop: 12, marginHorizontal: 20 },
  row: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    marginTop: 14,
    marginHorizontal: 26,
  },
  label: { flex: 1 },
  link: { alignSelf: 'flex-start', marginLeft: 64, minHeight: 44, justifyContent: 'center' },
});
