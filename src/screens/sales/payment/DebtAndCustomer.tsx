import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { formatChosenDay, formatDateShort } from '@/services/dates';
import { DateCalendarPicker } from '@/ui/DateCalendarPicker';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { Press } from '@/ui/press';
import { GlassCard } from '@/ui/screen';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import type { Payment } from './usePayment';

/** Who the customer is, and the day on which missing money is to be collected. */
export function DebtAndCustomer({
  payment,
  calendarOpen,
  onToggleCalendar,
}: {
  payment: Payment;
  calendarOpen: boolean;
  onToggleCalendar: () => void;
}) {
  const { t } = useTranslation();
  const { dueDate, asksDate } = payment;
  if (!asksDate && !payment.canAssociate) return null;
  return (
    <>
      <GlassCard pad={[4, 16]}>
        {payment.canAssociate && (
          <Row
            icon={icons.person}
            label={t('payment.associateShort')}
            hint={t('payment.associateHint')}
            onPress={payment.associate}
          />
        )}
        {asksDate && (
          <Row
            icon={icons.calendar}
            label={t('payment.debtDueDateShort')}
            hint={t(dueDate ? 'payment.tapToChange' : 'payment.debtDueDateRequiredHint')}
            value={dueDate ? formatChosenDay(dueDate.getTime(), 'fr', formatDateShort) : undefined}
            onPress={onToggleCalendar}
          />
        )}
      </GlassCard>
      {asksDate && calendarOpen && (
        <View style={styles.calendar}>
          <DateCalendarPicker
            selectedDate={dueDate}
            onSelectDate={(day) => {
              payment.setDueDate(day);
              onToggleCalendar();
            }}
          />
        </View>
      )}
    </>
  );
}

interface RowProps {
  icon: string;
  label: string;
  hint: string;
  value?: string;
  onPress: () => void;
}

function Row({ icon, label, hint, value, onPress }: RowProps) {
  const { palette } = useAube();
  return (
    <Press label={[label, hint, value].filter(Boolean).join(', ')} onPress={onPress} style={styles.row}>
      <Icon d={icon} color={palette.brand} size={22} />
      <View style={{ flex: 1 }}>
        <AText w={600} size="body">
          {label}
        </AText>
        <AText size="caption" style={{ color: palette.muted }}>
          {hint}
        </AText>
      </View>
      {value ? (
        <AText w={600} size="body" style={{ color: palette.brand }}>
          {value}
        </AText>
      ) : (
        <Icon d={icons.forward} color={palette.muted} size={18} stroke={2} />
      )}
    </Press>
  );
}

const styles = StyleSheet.create({
  row: { minHeight: 56, flexDirection: 'row', alignItems: 'center', gap: 12 },
  calendar: { marginHorizontal: 20, marginTop: 10 },
});
