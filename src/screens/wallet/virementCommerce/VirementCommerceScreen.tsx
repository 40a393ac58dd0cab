import { StyleSheet } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { AmountField } from '@/ui/AmountField';
import { HeroButton } from '@/ui/buttons';
import { FormFrame } from '@/ui/FormFrame';
import { AubeHeader } from '@/ui/header';
import { Press } from '@/ui/press';
import { AubeScreen, GlassCard } from '@/ui/screen';
import { surfaceStyle } from '@/ui/shadow';
import { AText, ItemName } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { formatFrancs } from '../labels';
import { Outcome } from '../Outcome';
import { type Transfer, useTransfer } from './useTransfer';

/** From one's own wallet to one's own business, at once and for free. */
export function VirementCommerceScreen() {
  const { t } = useTranslation();
  const transfer = useTransfer();
  const { transferred } = transfer;
  if (!transferred) {
    return (
      <AubeScreen>
        <AubeHeader title={t('walletTransfer.title')} screen="VirementCommerce" />
        <TransferForm transfer={transfer} />
      </AubeScreen>
    );
  }
  return (
    <AubeScreen>
      <AubeHeader title={t('walletTransfer.doneTitle')} screen="VirementCommerce" />
      <Outcome
        state="done"
        title={t('walletTransfer.done', { amount: formatFrancs(transferred.amount) })}
        back={t('wallet.back')}
      >
        {transferred.earlier ?? t('walletTransfer.doneText')}
      </Outcome>
    </AubeScreen>
  );
}

function TransferForm({ transfer }: { transfer: Transfer }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const { withdrawable, amount } = transfer;
  return (
    <FormFrame
      error={transfer.error}
      bar={
        <HeroButton
          label={[t('walletTransfer.transfer'), amount > 0 && formatFrancs(amount)].filter(Boolean).join(' ')}
          disabled={!transfer.canTransfer}
          loading={transfer.busy}
          onPress={transfer.transfer}
        />
      }
    >
      {withdrawable !== undefined && (
        <GlassCard pad={[18, 18]}>
          <AText size="message" style={{ color: palette.muted }}>
            {t('walletTransfer.available')}
          </AText>
          <AText w={700} style={[styles.figure, { color: palette.brand }]}>
            {formatFrancs(withdrawable)}
          </AText>
        </GlassCard>
      )}
      <Businesses transfer={transfer} />
      <GlassCard pad={[8, 18, 18]}>
        <AmountField
          label={t('walletTransfer.amount')}
          placeholder="1000"
          value={transfer.typed}
          onChangeText={transfer.setTyped}
          error={transfer.isOverLimit ? t('walletTransfer.overLimit') : null}
        />
      </GlassCard>
    </FormFrame>
  );
}

function Businesses({ transfer: { businesses, businessId, choose } }: { transfer: Transfer }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const [only, ...others] = businesses;
  if (!only) return null;
  if (others.length === 0) {
    return (
      <AText w={600} size="item" style={styles.only}>
        {t('walletTransfer.to', { name: only.name })}
      </AText>
    );
  }
  return businesses.map(({ id, name }) => (
    <Press
      key={id}
      label={name}
      selected={id === businessId}
      onPress={() => choose(id)}
      style={[
        styles.business,
        { backgroundColor: id === businessId ? palette.brandSoft : palette.glass },
        surfaceStyle(palette),
      ]}
    >
      <ItemName w={600} size="item">
        {name}
      </ItemName>
    </Press>
  ));
}

const styles = StyleSheet.create({
  figure: { fontSize: 34, marginTop: 2 },
  only: { marginTop: 18, marginHorizontal: 26 },
  business: {
    minHeight: 56,
    justifyContent: 'center',
    marginTop: 10,
    marginHorizontal: 20,
    paddingHorizontal: 18,
    paddingVertical: 8,
    borderRadius: 20,
  },
});
