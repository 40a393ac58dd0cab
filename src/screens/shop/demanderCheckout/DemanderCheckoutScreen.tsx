import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { useParams } from '@/navigation/useNavigation';
import { formatWeekdayAndDate } from '@/services/dates';
import { lineTotal } from '@/services/shop/cart';
import { HeroButton, OutlineButton } from '@/ui/buttons';
import { DateCalendarPicker } from '@/ui/DateCalendarPicker';
import { FormFrame } from '@/ui/FormFrame';
import { AubeHeader } from '@/ui/header';
import { AmountRow, Notice } from '@/ui/notices';
import { AubeScreen, GlassCard } from '@/ui/screen';
import { Pill } from '@/ui/tags';
import { AText, SectionLabel } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { AmountsIn, useAmountFormat } from '@/ui/useAmountFormat';
import { DoneView, PlaceCard, Question, Questions, SellerCard, useLeaveShop } from '../checkout/parts';
import { type Buyer, WithBuyer } from '../checkout/WithBuyer';
import { DepositBlock } from './DepositBlock';
import { NOW, timesOf } from './slots';
import { type ServiceCheckout, useDemanderCheckout } from './useDemanderCheckout';

/** Asks a business for its services, or books them with a deposit. */
export function DemanderCheckoutScreen() {
  const { t } = useTranslation();
  const { reapproFor, currency } = useParams<'DemanderCheckout'>();
  return (
    <AmountsIn currency={currency}>
      <WithBuyer title={t('boutique.demandRequestTitle')} screen="DemanderCheckout" reapproFor={reapproFor}>
        {(buyer) => <Request buyer={buyer} />}
      </WithBuyer>
    </AmountsIn>
  );
}

function Request({ buyer }: { buyer: Buyer }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const money = useAmountFormat();
  const leaveShop = useLeaveShop();
  const { businessName, certificationStatus } = useParams<'DemanderCheckout'>();
  const checkout = useDemanderCheckout(buyer);
  const { lines, canReserve, done } = checkout;
  if (done) {
    return (
      <DoneView title={t('commander.successTitle')} onConfirm={leaveShop}>
        {done}
      </DoneView>
    );
  }
  return (
    <AubeScreen>
      <AubeHeader title={t('boutique.demandRequestTitle')} screen="DemanderCheckout" />
      <FormFrame
        error={checkout.error}
        missing={checkout.missing && t(checkout.missing)}
        bar={<MainButton checkout={checkout} />}
      >
        <SellerCard
          name={businessName}
          count={`${lines.length} ${lines.length > 1 ? 'services' : 'service'}`}
          certificationStatus={certificationStatus}
        />
        <GlassCard>
          {lines.map((line) => (
            <AmountRow
              key={line.article.id}
              label={`${line.quantity} × ${line.article.name}`}
              value={money(lineTotal(line))}
            />
          ))}
          <AmountRow
            big
            label={t('commander.totalLabel')}
            value={money(checkout.total)}
            color={palette.brand}
          />
        </GlassCard>
        <DayChoice checkout={checkout} />
        {!checkout.isStartup && <TimeChoice checkout={checkout} />}
        <Question
          label={t('catalogue.paramComment')}
          multiline
          value={checkout.comment}
          onChangeText={checkout.setComment}
        />
        <Questions {...checkout.asked} />
        {checkout.needsPlace && (
          <PlaceCard
            place={checkout.place}
            buyer={buyer}
            capturedLabel={t('demanderCheckout.locationCapturedShort')}
            emptyLabel={t('commander.locationButtonLabel')}
          />
        )}
        {checkout.isSlotTaken && (
          <Notice>
            {`${t('demanderCheckout.slotTakenTitle')} — ${t('demanderCheckout.slotTakenMessage')}`}
          </Notice>
        )}
        {canReserve && <DepositBlock buyer={buyer} checkout={checkout} />}
        {canReserve && (
          <OutlineButton
            label={t('boutique.sendDemandButton')}
            disabled={!checkout.canSend || checkout.busy}
            onMissing={checkout.askForRequest}
            onPress={checkout.sendRequest}
            style={styles.second}
          />
        )}
      </FormFrame>
    </AubeScreen>
  );
}

interface PartProps {
  checkout: ServiceCheckout;
}

function MainButton({ checkout }: PartProps) {
  const { t } = useTranslation();
  const money = useAmountFormat();
  if (!checkout.canReserve) {
    return (
      <HeroButton
        label={t('boutique.sendDemandButton')}
        disabled={!checkout.canSend}
        onMissing={checkout.askForRequest}
        loading={checkout.busy}
        onPress={checkout.sendRequest}
      />
    );
  }
  const amount = money(checkout.terms.terms.depositAmount);
  return (
    <HeroButton
      label={t(checkout.isStartup ? 'demanderCheckout.payDepositButton' : 'demanderCheckout.reserveButton', {
        amount,
      })}
      disabled={!checkout.canReserveNow}
      onMissing={checkout.askForReserve}
      loading={checkout.busy}
      onPress={checkout.reserve}
    />
  );
}

function DayChoice({ checkout: { day, setDay } }: PartProps) {
  const { t, language } = useTranslation();
  const [isOpen, setIsOpen] = useState(false);
  const dayFromNow = (days: number) => {
    const now = new Date();
    return new Date(now.getFullYear(), now.getMonth(), now.getDate() + days);
  };
  const near = (label: string, days: number) => (
    <Pill
      label={label}
      selected={day?.getTime() === dayFromNow(days).getTime()}
      onPress={() => {
        setDay(dayFromNow(days));
        setIsOpen(false);
      }}
    />
  );
  return (
    <>
      <SectionLabel>{t('catalogue.paramDate')}</SectionLabel>
      <View style={styles.pills}>
        {near(t('commander.dateTODAY'), 0)}
        {near(t('commander.dateTOMORROW'), 1)}
        <Pill label={t('demanderCheckout.chooseDate')} selected={isOpen} onPress={() => setIsOpen(!isOpen)} />
      </View>
      {isOpen && (
        <View style={styles.inset}>
          <DateCalendarPicker selectedDate={day} onSelectDate={setDay} />
        </View>
      )}
      {day && (
        <AText w={600} size="body" style={styles.inset}>
          {formatWeekdayAndDate(day.getTime(), language)}
        </AText>
      )}
    </>
  );
}

function TimeChoice({ checkout: { day, time, setTime } }: PartProps) {
  const { t } = useTranslation();
  const { palette } = useAube();
  return (
    <>
      <SectionLabel>{t('catalogue.paramTime')}</SectionLabel>
      <ScrollView
        horizontal
        showsHorizontalScrollIndicator={false}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={styles.times}
      >
        {timesOf(day).map((choice) => (
          <Pill
            key={choice}
            label={choice === NOW ? t('demanderCheckout.timeNow') : choice}
            tint={choice === NOW ? palette.amber : undefined}
            selected={time === choice}
            onPress={() => setTime(choice)}
          />
        ))}
      </ScrollView>
      {time === NOW && <Notice tone="amber">{t('demanderCheckout.timeNowWarning')}</Notice>}
    </>
  );
}

const styles = StyleSheet.create({
  pills: { flexDirection: 'row', flexWrap: 'wrap', gap: 8, marginTop: 10, marginHorizontal: 20 },
  times: { gap: 8, paddingTop: 10, paddingHorizontal: 20 },
  inset: { marginTop: 12, marginHorizontal: 24 },
  second: { marginTop: 16, marginHorizontal: 20 },
});
