import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { HeroButton, OutlineButton } from '@/ui/buttons';
import { FormFrame } from '@/ui/FormFrame';
import { AubeHeader } from '@/ui/header';
import { AmountRow, Notice } from '@/ui/notices';
import { QuantityStepper } from '@/ui/QuantityStepper';
import { AubeScreen, GlassCard } from '@/ui/screen';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { useStartupBudgetAchat } from './useStartupBudgetAchat';

/** Buys one thing that a booked service needs, out of its deposit. */
export function StartupBudgetAchatScreen() {
  const { t } = useTranslation();
  const { palette } = useAube();
  const navigation = useNavigation();
  const { resourceName, supplierBusinessName } = useParams<'StartupBudgetAchat'>();
  const purchase = useStartupBudgetAchat();
  const header = <AubeHeader title={t('startupBudgetAchat.title')} screen="StartupBudgetAchat" />;
  if (purchase.done) {
    return (
      <AubeScreen>
        {header}
        <FormFrame
          bar={<HeroButton label={t('startupBudgetAchat.backButton')} onPress={() => navigation.goBack()} />}
        >
          <Notice tone="green">{purchase.done}</Notice>
        </FormFrame>
      </AubeScreen>
    );
  }
  return (
    <AubeScreen>
      {header}
      <FormFrame
        error={purchase.error}
        bar={
          <HeroButton
            label={t('startupBudgetAchat.confirmButton')}
            disabled={!purchase.canConfirm}
            loading={purchase.busy}
            onPress={purchase.confirm}
          />
        }
      >
        <GlassCard>
          <AText w={700} size="lead">
            {resourceName}
          </AText>
          <AText size="message" style={{ color: palette.muted }}>
            {supplierBusinessName}
          </AText>
          <Offer purchase={purchase} />
        </GlassCard>
      </FormFrame>
    </AubeScreen>
  );
}

function Offer({ purchase }: { purchase: ReturnType<typeof useStartupBudgetAchat> }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const { resourceName } = useParams<'StartupBudgetAchat'>();
  const { obstacle, missing } = purchase;
  const say = (text: string, color: string) => (
    <AText w={600} size="message" style={[styles.said, { color }]}>
      {text}
    </AText>
  );
  if (purchase.loading) return say(t('startupBudgetAchat.loadingOffer'), palette.muted);
  if (purchase.readError != null) {
    return (
      <>
        {say(purchase.readError || t('startupBudgetAchat.genericError'), palette.red.accent)}
        <OutlineButton label={t('common.retry')} onPress={purchase.reload} style={styles.said} />
      </>
    );
  }
  if (obstacle) return say(t(`startupBudgetAchat.${obstacle}`), palette.red.accent);
  return (
    <View style={styles.said}>
      <AmountRow label={t('startupBudgetAchat.unitPriceLabel')} value={purchase.unitPrice} />
      <View style={styles.quantity}>
        <AText w={500} size="body">
          {t('startupBudgetAchat.quantityLabel')}
        </AText>
        <QuantityStepper
          name={resourceName}
          least={1}
          quantity={purchase.quantity}
          onChange={purchase.setQuantity}
        />
      </View>
      <AmountRow big label={t('startupBudgetAchat.totalLabel')} value={purchase.total} />
      <AmountRow
        label={t('startupBudgetAchat.availableLabel')}
        value={purchase.available}
        color={missing ? palette.red.accent : undefined}
      />
      {missing && say(t('startupBudgetAchat.insufficientBudget', { missing }), palette.red.accent)}
    </View>
  );
}

const styles = StyleSheet.create({
  said: { marginTop: 12 },
  quantity: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingVertical: 6,
  },
});
