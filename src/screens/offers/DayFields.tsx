import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { formatDateShort } from '@/services/dates';
import { DateCalendarPicker } from '@/ui/DateCalendarPicker';
import { Pill } from '@/ui/tags';

/** Local midnight of the first and the last day. */
export interface DayRange {
  start: Date | null;
  end: Date | null;
}

/** In French whatever the language, as buyers will see it. */
export const dayText = (day: Date): string => formatDateShort(day.getTime(), 'fr');

/** The range with another first or last day. An end before the new start was meant for the old one. */
export function withDay({ start, end }: DayRange, side: keyof DayRange, day: Date): DayRange {
  return side === 'start' ? { start: day, end: end && end < day ? null : end } : { start, end: day };
}

/** A first and a last day, chosen one after the other in one calendar. */
export function DayRangeField({ range, onChange }: { range: DayRange; onChange: (range: DayRange) => void }) {
  const { t } = useTranslation();
  const [side, setSide] = useState<keyof DayRange>('start');
  const [open, setOpen] = useState(false);
  const choose = (day: Date) => {
    onChange(withDay(range, side, day));
    if (side === 'start') setSide('end');
    else setOpen(false);
  };
  return (
    <>
      <View style={styles.chips}>
        {(['start', 'end'] as const).map((chip) => (
          <Pill
            key={chip}
            label={`${t(`referenceEvent.${chip}Label`)} · ${range[chip] ? dayText(range[chip]) : '—'}`}
            selected={side === chip}
            onPress={() => {
              setSide(chip);
              setOpen(true);
            }}
          />
        ))}
      </View>
      {open && (
        <DateCalendarPicker
          selectedDate={range[side]}
          minDate={(side === 'end' && range.start) || undefined}
          onSelectDate={choose}
        />
      )}
    </>
  );
}

interface DayFieldProps {
  day: Date | null;
  onChange: (day: Date) => void;
  minDate?: Date;
}

/** One day, behind a chip that unfolds the calendar. */
export function DayField({ day, onChange, minDate }: DayFieldProps) {
  const { t } = useTranslation();
  const [open, setOpen] = useState(false);
  const choose = (chosen: Date) => {
    onChange(chosen);
    setOpen(false);
  };
  return (
    <>
      <View style={styles.chips}>
        <Pill
          label={day ? dayText(day) : t('referencePromotion.pickDate')}
          selected={day !== null}
          onPress={() => setOpen(!open)}
        />
      </View>
      {open && <DateCalendarPicker selectedDate={day} minDate={minDate} onSelectDate={choose} />}
    </>
  );
}

const styles = StyleSheet.create({
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8, marginBottom: 8 },
});
