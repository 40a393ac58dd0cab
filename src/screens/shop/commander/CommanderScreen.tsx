import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { lineTotal } from '@/services/shop/cart';
import { HeroButton } from '@/ui/buttons';
import { DateCalendarPicker } from '@/ui/DateCalendarPicker';
import { EmptyList } from '@/ui/EmptyList';
import { FormFrame } from '@/ui/FormFrame';
import { AubeHeader } from '@/ui/header';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { ListCard } from '@/ui/ListCard';
import { AmountRow } from '@/ui/notices';
import { Press } from '@/ui/press';
import { QuantityStepper } from '@/ui/QuantityStepper';
import { RadioMark } from '@/ui/RadioMark';
import { AubeScreen, GlassCard } from '@/ui/screen';
import { Pill } from '@/ui/tags';
import { AText, SectionLabel } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { AmountsIn, useAmountFormat } from '@/ui/useAmountFormat';
import {
  AddMoneyButton,
  DoneView,
  PlaceCard,
  Question,
  Questions,
  SellerCard,
  useLeaveShop,
} from '../checkout/parts';
import { type Buyer, WithBuyer } from '../checkout/WithBuyer';
import { DAYS, estimateCashback } from './orderText';
import { type Outcome, useCommander } from './useCommander';

/** Confirms an order of goods: how many, when, where, and how it is paid. */
export function CommanderScreen() {
  const { t } = useTranslation();
  const { reapproFor, currency } = useParams<'Commander'>();
  return (
    <AmountsIn currency={currency}>
      <WithBuyer title={t('commander.title')} screen="Commander" reapproFor={reapproFor}>
        {(buyer) => <Order buyer={buyer} />}
      </WithBuyer>
    </AmountsIn>
  );
}

function Order({ buyer }: { buyer: Buyer }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const money = useAmountFormat();
  const formatF = useAmountFormat('XOF');
  const { businessName, certificationStatus } = useParams<'Commander'>();
  const order = useCommander(buyer);
  const { lines, total, mode, day } = order;
  if (order.outcome) return <Done buyer={buyer} outcome={order.outcome} />;

  const cashback = mode === 'IMMEDIATE' ? estimateCashback(total, certificationStatus) : 0;
  return (
    <AubeScreen>
      <AubeHeader title={t('commander.title')} screen="Commander" />
      <FormFrame
        error={order.error}
        missing={order.lacksDay ? t('checkout.chooseDay') : null}
        bar={
          <>
            <AText size="detail" style={[styles.notice, { color: palette.muted }]}>
              {t('commander.deliveryFeeNotice')}
            </AText>
            <HeroButton
              label={
                mode === 'IMMEDIATE'
                  ? `${t('commander.payButton')} · ${money(total)}`
                  : t('commander.submitButton')
              }
              disabled={!order.canSubmit}
              onMissing={order.askForDay}
              loading={order.busy}
              onPress={order.confirm}
            />
          </>
        }
      >
        <SellerCard
          name={businessName}
          count={t(lines.length > 1 ? 'checkout.items' : 'checkout.item', { count: lines.length })}
          certificationStatus={certificationStatus}
        />
        {lines.length > 0 ? (
          <ListCard>
            {lines.map((line) => (
              <View key={line.article.id} style={styles.line}>
                <View style={styles.fill}>
                  <AText w={600} size="body" numberOfLines={2}>
                    {line.article.name}
                  </AText>
                  <AText size="detail" style={{ color: palette.muted }}>
                    {money(line.article.selling_price)}
                  </AText>
                </View>
                <View style={styles.end}>
                  <QuantityStepper
                    name={line.article.name}
                    quantity={line.quantity}
                    onChange={(quantity) => order.setQuantity(line.article.id, quantity)}
                  />
                  <AText w={600} size="message">
                    {money(lineTotal(line))}
                  </AText>
                </View>
              </View>
            ))}
          </ListCard>
        ) : (
          <EmptyList>{t('commander.emptyCart')}</EmptyList>
        )}

        <SectionLabel>{t('commander.dateLabel')}</SectionLabel>
        <View style={styles.chips}>
          {DAYS.map((choice) => (
            <Pill
              key={choice}
              label={t(`commander.date${choice}`)}
              selected={day === choice}
              onPress={() => order.chooseDay(choice)}
            />
          ))}
        </View>
        {day === 'CUSTOM' && (
          <View style={styles.inset}>
            <DateCalendarPicker selectedDate={order.pickedDate} onSelectDate={order.setPickedDate} />
          </View>
        )}

        <Question
          multiline
          label={t('commander.commentLabel')}
          placeholder={t('commander.commentPlaceholder')}
          value={order.comment}
          onChangeText={order.setComment}
        />
        <Questions {...order.asked} />
        <PlaceCard
          place={order.place}
          buyer={buyer}
          capturedLabel={t('commander.locationCaptured')}
          emptyLabel={t('commander.locationCta')}
        />

        <SectionLabel>{t('commander.payWith')}</SectionLabel>
        <ListCard mt={8}>
          {order.takesOnlinePayment && (
            <WayToPay
              label={
                buyer.isPersonal ? t('checkout.myWallet') : t('checkout.balanceOf', { name: buyer.name })
              }
              detail={
                order.balance === undefined
                  ? null
                  : [
                      `${t('checkout.balance')} ${formatF(order.balance)}`,
                      ...(order.canPayNow ? [] : [t('checkout.notEnough')]),
                    ].join(' · ')
              }
              selected={mode === 'IMMEDIATE'}
              faded={!order.canPayNow}
              onPress={() => order.setMode('IMMEDIATE')}
            />
          )}
          <WayToPay
            label={t('commander.payOnDelivery')}
            selected={mode === 'COD'}
            onPress={() => order.setMode('COD')}
          />
        </ListCard>
        {order.takesOnlinePayment && order.balance !== undefined && !order.canPayNow && buyer.isPersonal && (
          <AddMoneyButton />
        )}
        {cashback > 0 && (
          <AText w={600} size="detail" style={[styles.below, { color: palette.brand }]}>
            {t('commander.cashback', { amount: money(cashback) })}
          </AText>
        )}
        <GlassCard>
          <AmountRow big label={t('commander.totalLabel')} value={money(total)} color={palette.brand} />
        </GlassCard>
        {mode === 'COD' && (
          <View style={[styles.below, styles.lock]}>
            <Icon d={icons.lock} color={palette.muted} size={16} />
            <AText size="detail" style={{ color: palette.muted }}>
              {t('commander.paymentNote')}
            </AText>
          </View>
        )}
      </FormFrame>
    </AubeScreen>
  );
}

interface WayToPayProps {
  label: string;
  detail?: string | null;
  selected: boolean;
  /** Still to be chosen: an order that was paid without a reply may be what has emptied the purse. */
  faded?: boolean;
  onPress: () => void;
}

function WayToPay({ label, detail, selected, faded = false, onPress }: WayToPayProps) {
  const { palette } = useAube();
  return (
    <Press
      role="radio"
      label={[label, detail].filter(Boolean).join(', ')}
      selected={selected}
      onPress={onPress}
      style={styles.way}
    >
      <View style={styles.fill}>
        <AText w={600} size="body" style={faded && { opacity: 0.6 }}>
          {label}
        </AText>
        {detail && (
          <AText size="detail" style={{ color: palette.muted }}>
            {detail}
          </AText>
        )}
      </View>
      <RadioMark selected={selected} />
    </Press>
  );
}

function Done({ buyer, outcome }: { buyer: Buyer; outcome: Outcome }) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const leaveShop = useLeaveShop();
  const { pendingServiceLines, cartLines, ...seller } = useParams<'Commander'>();
  const names = { businessName: seller.businessName, name: buyer.name };
  const paidText = t(buyer.isPersonal ? 'commander.paidText' : 'commander.paidByBusinessText', names);
  return (
    <DoneView
      orderId={outcome.paid?.orderId}
      title={t(outcome.paid ? 'commander.paidTitle' : 'commander.successTitle')}
      onConfirm={() => {
        // The shop goes too: it still holds the cart just ordered.
        leaveShop();
        if (pendingServiceLines) {
          navigation.navigate('DemanderCheckout', { ...seller, serviceLines: pendingServiceLines });
        }
      }}
    >
      {outcome.note ?? (outcome.paid ? paidText : t('commander.successText', names))}
    </DoneView>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1, gap: 2 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 10, paddingVertical: 10 },
  end: { alignItems: 'flex-end', gap: 4 },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8, marginTop: 10, marginHorizontal: 20 },
  inset: { marginTop: 12, marginHorizontal: 20 },
  way: { minHeight: 60, flexDirection: 'row', alignItems: 'center', gap: 12, paddingVertical: 8 },
  below: { marginTop: 12, marginHorizontal: 26 },
  lock: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  notice: { textAlign: 'center', marginBottom: 10 },
});
