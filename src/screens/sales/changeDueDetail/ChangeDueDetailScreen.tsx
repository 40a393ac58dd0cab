import { useEffect, useRef } from 'react';
import { ActivityIndicator, type ScrollView, StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { formatDateTime } from '@/services/dates';
import { openDialler } from '@/services/dialler';
import { returnedTooMuch } from '@/services/sales/changeReturns';
import { AmountField } from '@/ui/AmountField';
import { AccentButton, HeroButton, LinkText, OutlineButton } from '@/ui/buttons';
import { FormFrame, showEnd } from '@/ui/FormFrame';
import { AubeHeader } from '@/ui/header';
import { ListCard } from '@/ui/ListCard';
import { ListRow } from '@/ui/ListRow';
import { Notice } from '@/ui/notices';
import { AubeScreen, GlassCard } from '@/ui/screen';
import { Tag } from '@/ui/tags';
import { AText, SectionLabel } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { useAmountFormat } from '@/ui/useAmountFormat';
import { useNextKey } from '@/ui/useNextKey';
import { isSaleKnown } from '../originLine';
import { PastPayments } from '../PastPayments';
import { statusText } from './changeReturn';
import { type ChangeDueDetail, useChangeDueDetail } from './useChangeDueDetail';

/** Change that a customer is still owed, to be returned in cash or into the customer's wallet. */
export function ChangeDueDetailScreen() {
  const { t } = useTranslation();
  const { palette } = useAube();
  const change = useChangeDueDetail();
  const form = useRef<ScrollView>(null);
  useEffect(() => {
    if (change.confirming) showEnd(form);
  }, [change.confirming]);
  return (
    <AubeScreen>
      <AubeHeader title={t('changeDetail.title')} screen="ChangeDueDetail" />
      {change.detail ? (
        <FormFrame
          ref={form}
          error={change.error}
          bar={
            change.confirming ? (
              <ConfirmButtons change={change} />
            ) : (
              <HeroButton
                label={t('changeDetail.returnButton')}
                disabled={!change.preview.isValid}
                onPress={change.askToConfirm}
              />
            )
          }
        >
          <ChangeDue change={change} />
        </FormFrame>
      ) : (
        <ActivityIndicator size="large" color={palette.brand} style={{ marginTop: 80 }} />
      )}
    </AubeScreen>
  );
}

function ChangeDue({ change }: { change: ChangeDueDetail }) {
  const { t, language } = useTranslation();
  const { palette } = useAube();
  const format = useAmountFormat();
  const { changeDue, customerName, customerPhone, previousReturns, ...sale } = change.detail!;
  const tooMuch = returnedTooMuch(changeDue.amount_due, previousReturns);
  const receiptLine = t('changeDetail.receiptLine', {
    date: formatDateTime(sale.saleDate, language),
    receipt: sale.saleReceiptNumber,
  });
  return (
    <>
      <Tag label={statusText(changeDue.status, t)} style={styles.status} />
      <View style={styles.customer}>
        <AText w={700} size="amount">
          {customerName}
        </AText>
        {customerPhone && (
          <View style={styles.call}>
            <LinkText
              label={`${customerPhone} · ${t('changeDetail.call')}`}
              onPress={() => openDialler(customerPhone)}
            />
          </View>
        )}
      </View>
      <GlassCard pad={[18, 18]} style={{ backgroundColor: palette.brandSoft }}>
        <AText size="message" style={{ color: palette.brand }}>
          {t('changeDetail.remainingLabel')}
        </AText>
        <AText w={700} style={{ fontSize: 34, color: palette.brand }}>
          {format(changeDue.remaining_due)}
        </AText>
      </GlassCard>
      {isSaleKnown(sale) && (
        <>
          <SectionLabel>{t('changeDetail.originalSaleTitle')}</SectionLabel>
          <ListCard mt={6}>
            <ListRow
              wraps
              title={sale.articlesSummary || '—'}
              subtitle={receiptLine}
              onPress={change.openSale}
            />
          </ListCard>
        </>
      )}
      {previousReturns.length > 0 && (
        <>
          <SectionLabel>{t('changeDetail.previousReturnsTitle')}</SectionLabel>
          <PastPayments
            payments={previousReturns.map(({ id, return_date, receipt_number, amount }) => ({
              id,
              line: `${formatDateTime(return_date, language)}\n${t('changeDetail.receiptShort', { receipt: receipt_number })}`,
              amount: format(amount),
            }))}
          />
          {tooMuch > 0 && <Notice>{t('changeDetail.returnedTooMuch', { amount: format(tooMuch) })}</Notice>}
        </>
      )}
      <AmountNow change={change} />
      {change.confirming && <Confirmation preview={change.preview} />}
    </>
  );
}

function AmountNow({
  change: { typed, setTyped, preview, confirming, askToConfirm, detail },
}: {
  change: ChangeDueDetail;
}) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const format = useAmountFormat();
  const next = useNextKey(['amount'], preview.isValid && askToConfirm);
  return (
    <GlassCard pad={[8, 18, 18, 18]}>
      <AmountField
        {...next('amount')}
        label={t('changeDetail.amountNowLabel')}
        value={typed}
        onChangeText={setTyped}
        editable={!confirming}
        error={
          preview.isTooMuch
            ? t('changeDetail.overAmountError', { amount: format(detail!.changeDue.remaining_due) })
            : null
        }
      />
      <AText size="detail" style={{ lineHeight: 19, marginTop: 8, color: palette.muted }}>
        {t('changeDetail.prefilledHint')}
      </AText>
    </GlassCard>
  );
}

function Confirmation({ preview }: Pick<ChangeDueDetail, 'preview'>) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const format = useAmountFormat();
  return (
    <GlassCard style={{ backgroundColor: palette.brandSoft }}>
      <AText w={600} size="body" style={styles.text}>
        {t('changeDetail.confirmReturnedNow', { amount: format(preview.amount) })}
      </AText>
      <AText w={600} size="body" style={styles.text}>
        {t('changeDetail.confirmStillDue', { amount: format(preview.left) })}
      </AText>
      <AText size="body" style={[styles.text, { color: palette.muted }]}>
        {statusText(preview.status, t)}
      </AText>
    </GlassCard>
  );
}

function ConfirmButtons({ change }: { change: ChangeDueDetail }) {
  const { t } = useTranslation();
  const format = useAmountFormat();
  const { recipient, preview, busy, paying } = change;
  return (
    <View style={{ gap: 12 }}>
      <HeroButton
        label={t('changeDetail.confirmButton')}
        loading={paying === 'cash'}
        disabled={paying === 'wallet'}
        onPress={change.returnInCash}
      />
      {recipient && (
        <AccentButton
          label={t('changeDetail.walletButton', { name: recipient.name ?? '' }).trim()}
          caption={t('changeDetail.walletCaption', { amount: format(preview.net) })}
          loading={paying === 'wallet'}
          disabled={paying === 'cash'}
          onPress={change.returnByWallet}
        />
      )}
      <OutlineButton label={t('common.cancel')} disabled={busy} onPress={change.cancel} />
    </View>
  );
}

const styles = StyleSheet.create({
  status: { marginLeft: 20, marginTop: 16 },
  customer: { marginHorizontal: 24, marginTop: 12 },
  call: { alignSelf: 'flex-start', marginTop: 4 },
  text: { lineHeight: 24 },
});
