import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { dayKey, formatMonthName, noonOf } from '@/services/dates';
import { Press } from './press';
import { AText } from './text';
import { textSize } from './tokens';

interface DateCalendarPickerProps {
  /** The chosen day, as it was given or stored. */
  selectedDate?: Date | null;
  onSelectDate: (day: Date) => void;
  /** The first day that can be chosen; today when absent. */
  minDate?: Date;
  allowPastDates?: boolean;
  /** Days that carry a dot, as "YYYY-MM-DD". */
  markedDates?: ReadonlySet<string>;
  /** Called with the year and the month, counted from 0. */
  onMonthChange?: (year: number, month: number) => void;
}

/** One month of days to choose from. It opens on the current month and is light in every theme. */
export function DateCalendarPicker({
  selectedDate,
  onSelectDate,
  minDate,
  allowPastDates = false,
  markedDates,
  onMonthChange,
}: DateCalendarPickerProps) {
  const { t, language } = useTranslation();
  const [month, setMonth] = useState(() => monthOf(new Date()));

  const move = (months: number) => {
    const shown = new Date(month.getFullYear(), month.getMonth() + months, 1);
    setMonth(shown);
    onMonthChange?.(shown.getFullYear(), shown.getMonth());
  };

  const monthName = formatMonthName(month.getTime(), language);
  const firstDay = midnightOf(minDate ?? new Date());
  const selected = selectedDate && dayKey(noonOf(selectedDate.getTime()));
  return (
    <View style={styles.card}>
      <View style={styles.header}>
        <Arrow sign="‹" label={t('calendarPicker.previousMonth')} onPress={() => move(-1)} />
        <AText w={600} style={styles.title}>
          {`${monthName.charAt(0).toUpperCase()}${monthName.slice(1)} ${month.getFullYear()}`}
        </AText>
        <Arrow sign="›" label={t('calendarPicker.nextMonth')} onPress={() => move(1)} />
      </View>
      <View style={styles.grid}>
        {[...t('calendarPicker.weekdays')].map((initial, index) => (
          <View key={index} style={styles.weekday}>
            <AText w={600} size="caption" style={{ color: MUTED }}>
              {initial}
            </AText>
          </View>
        ))}
        {Array.from({ length: month.getDay() }, (_, index) => (
          <View key={`blank-${index}`} style={styles.cell} />
        ))}
        {daysOf(month).map((day) => (
          <Day
            key={day.getDate()}
            day={day}
            label={t('calendarPicker.day', { day: day.getDate(), month: monthName })}
            selected={dayKey(day) === selected}
            disabled={!allowPastDates && day < firstDay}
            marked={markedDates?.has(dayKey(day)) ?? false}
            onPress={() => onSelectDate(day)}
          />
        ))}
      </View>
    </View>
  );
}

const midnightOf = (date: Date): Date => new Date(date.getFullYear(), date.getMonth(), date.getDate());

const monthOf = (date: Date): Date => new Date(date.getFullYear(), date.getMonth(), 1);

function daysOf(month: Date): Date[] {
  const length = new Date(month.getFullYear(), month.getMonth() + 1, 0).getDate();
  return Array.from({ length }, (_, index) => new Date(month.getFullYear(), month.getMonth(), index + 1));
}

function Arrow({ sign, label, onPress }: { sign: string; label: string; onPress: () => void }) {
  return (
    <Press repeats label={label} onPress={onPress} style={styles.arrow}>
      <AText w={600} allowFontScaling={false} style={{ fontSize: 26, lineHeight: 30, color: GREEN }}>
        {sign}
      </AText>
    </Press>
  );
}

interface DayProps {
  day: Date;
  label: string;
  selected: boolean;
  disabled: boolean;
  marked: boolean;
  onPress: () => void;
}

function Day({ day, label, selected, disabled, marked, onPress }: DayProps) {
  const color = selected ? '#FFFFFF' : disabled ? MUTED : INK;
  return (
    <Press label={label} selected={selected} disabled={disabled} onPress={onPress} style={styles.cell}>
      <View style={[styles.day, selected && { backgroundColor: GREEN }]}>
        <AText w={selected ? 700 : 400} size="body" style={{ color, opacity: disabled ? 0.4 : 1 }}>
          {day.getDate()}
        </AText>
        {marked && <View style={[styles.dot, { backgroundColor: selected ? '#FFFFFF' : GREEN }]} />}
      </View>
    </Press>
  );
}

const GREEN = '#0F6E56';
const INK = '#14231E';
const MUTED = '#5E5E63';

const styles = StyleSheet.create({
  card: {
    backgroundColor: '#FFFFFF',
    borderWidth: 1.5,
    borderColor: '#E0E4DC',
    borderRadius: 22,
    // Leaves each day 44 wide on a narrow phone.
    paddingHorizontal: 4,
    paddingVertical: 12,
  },
  header: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  title: { fontSize: textSize.item, color: INK },
  arrow: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  grid: { flexDirection: 'row', flexWrap: 'wrap' },
  weekday: { width: `${100 / 7}%`, paddingVertical: 6, alignItems: 'center' },
  cell: { width: `${100 / 7}%`, aspectRatio: 1, alignItems: 'center', justifyContent: 'center' },
  day: { width: 40, height: 40, borderRadius: 20, alignItems: 'center', justifyContent: 'center' },
  dot: { position: 'absolute', bottom: 4, width: 4, height: 4, borderRadius: 2 },
});
