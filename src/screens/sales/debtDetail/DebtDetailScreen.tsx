import { type RefObject, useEffect, useRef, useState } from 'react';
import { type ScrollView, StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { formatDateTime, formatDueDay } from '@/services/dates';
import { openDialler } from '@/services/dialler';
import { Avatar } from '@/ui/badges';
import { OutlineButton } from '@/ui/buttons';
import { DateCalendarPicker } from '@/ui/DateCalendarPicker';
import { FormFrame, showEnd } from '@/ui/FormFrame';
import { AubeHeader } from '@/ui/header';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { LoadingBars } from '@/ui/LoadingBars';
import { AmountRow, Notice } from '@/ui/notices';
import { Press } from '@/ui/press';
import { AubeScreen, GlassCard } from '@/ui/screen';
import { Tag } from '@/ui/tags';
import { AText, getTextScale, SectionLabel } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { useAmountFormat } from '@/ui/useAmountFormat';
import { isSaleKnown } from '../originLine';
import { PastPayments } from '../PastPayments';
import { CollectionBar, ConfirmationCard } from './Collection';
import { daysLate, isOpen, STATUS } from './repayment';
import { type DebtDetail, useDebtDetail } from './useDebtDetail';

/** One debt: who owes it, what came back, and the next payment. */
export function DebtDetailScreen() {
  const { t } = useTranslation();
  const debt = useDebtDetail();
  const form = useRef<ScrollView>(null);
  const page = useRef<View>(null);
  const isConfirming = debt.entry.step === 'confirm';
  useEffect(() => {
    if (isConfirming) showEnd(form);
  }, [isConfirming]);
  const moveUp = (part: View) =>
    part.measureLayout(page.current!, (_left, y) => form.current?.scrollTo({ y }));
  // A colleague has collected meanwhile: whoever has pressed looks at the end of the page, where the question vanishes.
  const amounts = useRef<View>(null);
  const remaining = debt.detail?.debt.remaining_amount;
  useEffect(() => {
    if (isConfirming && amounts.current) moveUp(amounts.current);
  }, [remaining]);
  return (
    <AubeScreen>
      <AubeHeader title={t('debtDetail.title')} screen="DebtDetail" />
      {debt.detail ? (
        <FormFrame
          ref={form}
          error={debt.error}
          bar={isOpen(debt.detail.debt) && <CollectionBar entry={debt.entry} />}
        >
          <View ref={page}>
            <Debt debt={debt} amounts={amounts} onCalendar={moveUp} />
          </View>
        </FormFrame>
      ) : (
        <LoadingBars count={2} height={140} />
      )}
    </AubeScreen>
  );
}

interface DebtProps {
  debt: DebtDetail;
  amounts: RefObject<View | null>;
  /** Told what stands over the calendar, once it is open. */
  onCalendar: (line: View) => void;
}

function Debt({ debt: { detail, entry, dueDate, openSale }, amounts, onCalendar }: DebtProps) {
  const format = useAmountFormat('books');
  const { t, language } = useTranslation();
  const { palette } = useAube();
  const { debt, customerName, customerPhone, articlesSummary, payments } = detail!;
  const { text, tone } = STATUS[debt.debt_status];
  const late = daysLate(debt);
  return (
    <>
      <Tag label={t(text)} tone={tone} style={styles.status} />
      <GlassCard style={styles.customer}>
        <Avatar name={customerName} />
        <View style={styles.person}>
          <AText w={600} size="lead">
            {customerName}
          </AText>
          {customerPhone && (
            <AText size="message" style={{ color: palette.muted }}>
              {customerPhone}
            </AText>
          )}
        </View>
        {customerPhone && (
          <OutlineButton label={t('debtDetail.call')} onPress={() => openDialler(customerPhone)} />
        )}
      </GlassCard>
      <View ref={amounts}>
        <GlassCard>
          <AmountRow label={t('debtDetail.originalAmount')} value={format(debt.original_amount)} />
          <AmountRow
            label={t('debtDetail.alreadyRepaid')}
            value={format(debt.original_amount - debt.remaining_amount)}
            color={palette.brand}
          />
          <View style={[styles.rule, { borderColor: palette.border2 }]} />
          <AmountRow
            big
            label={t('debtDetail.remainingDue')}
            value={format(debt.remaining_amount)}
            color={palette.red.accent}
          />
          <DueDate dueDate={dueDate} stored={debt.due_date} isLate={late !== null} onCalendar={onCalendar} />
        </GlassCard>
      </View>
      {late !== null && (
        <Notice>{t('debtDetail.overdueBanner', { date: formatDueDay(debt.due_date!), days: late })}</Notice>
      )}
      {payments.length > 0 && (
        <>
          <SectionLabel>{t('debtDetail.paymentsTitle')}</SectionLabel>
          <PastPayments
            payments={payments.map(({ id, payment_date, receipt_number, amount }) => ({
              id,
              line: `${formatDateTime(payment_date, language)} — ${t('debtDetail.receiptShort', { receipt: receipt_number })}`,
              amount: format(amount),
            }))}
          />
        </>
      )}
      {isSaleKnown(detail!) && (
        <Press label={t('debtDetail.originalSaleTitle')} onPress={openSale} style={styles.sale}>
          <AText w={600} size="body" style={{ flex: 1, color: palette.brand }}>
            {[t('debtDetail.originalSaleTitle'), articlesSummary].filter(Boolean).join(' — ')}
          </AText>
          <Icon d={icons.forward} color={palette.brand} size={18} stroke={2} />
        </Press>
      )}
      {entry.step === 'confirm' && isOpen(debt) && <ConfirmationCard preview={entry.preview} />}
    </>
  );
}

interface DueDateProps extends Pick<DebtProps, 'onCalendar'> {
  dueDate: DebtDetail['dueDate'];
  stored: string | null;
  isLate: boolean;
}

/** The day of collection; a press opens the calendar that moves it. */
function DueDate({ dueDate, stored, isLate, onCalendar }: DueDateProps) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const [open, setOpen] = useState(false);
  const line = useRef<View>(null);
  useEffect(() => {
    if (open && line.current) onCalendar(line.current);
  }, [open]);
  const day = dueDate.busy ? '…' : stored ? formatDueDay(stored) : '—';
  const label = `${t('debtDetail.dueDateLabel')} : ${day}`;
  return (
    <>
      <View ref={line}>
        <Press
          label={label}
          aria-expanded={open}
          disabled={dueDate.busy}
          onPress={() => setOpen(!open)}
          style={styles.dueDate}
        >
          <Icon d={icons.calendar} color={palette.brand} size={20} />
          <AText
            w={500}
            size="message"
            style={{ flex: 1, color: isLate ? palette.red.accent : palette.ink2 }}
          >
            {label}
          </AText>
          <Icon d={open ? icons.up : icons.down} color={palette.muted} size={18} stroke={2} />
        </Press>
      </View>
      {open && (
        <DateCalendarPicker
          selectedDate={stored ? new Date(stored) : null}
          onSelectDate={(chosen) => {
            setOpen(false);
            dueDate.move(chosen);
          }}
        />
      )}
    </>
  );
}

const styles = StyleSheet.create({
  status: { marginLeft: 20, marginTop: 16 },
  // On a narrow phone, or with large letters, the call goes below the number.
  customer: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 12 },
  person: { flexGrow: 1, flexShrink: 1, flexBasis: 100 * getTextScale() },
  rule: { borderTopWidth: 1.5, borderStyle: 'dashed', marginVertical: 8 },
  dueDate: { minHeight: 48, flexDirection: 'row', alignItems: 'center', gap: 10, marginTop: 4 },
  sale: {
    minHeight: 48,
    marginHorizontal: 24,
    marginTop: 14,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
  },
});
