/*
 * Turns a shop's stored hours into one of four views: nothing, one span for the whole week, the
 * names of the open days, or the hours of one day above a row of day buttons. resolveWeeklyHours
 * picks the mode, and the simpler modes return early, so the selected day matters only in the last
 * view.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { type HoursColumns, resolveWeeklyHours, todayDayIndex } from '@/services/profile/weeklyHours';
import { Press } from '@/ui/press';
import { AText } from '@/ui/text';

interface WeeklyHoursViewProps {
  /** As the shop's data carry them. */
  hours: HoursColumns;
  tone: { ink: string; chip: string; chipSelected: string; chipSelectedInk: string };
}

/** When a shop is open, in the colours of its look: today first, any other day by a touch. */
export function WeeklyHoursView({ hours: columns, tone }: WeeklyHoursViewProps) {
  const { t } = useTranslation();
  // An index into hours.days, not a day code. The function itself is handed over, so React calls
  // it for the first draw and not again.
  const [selected, setSelected] = useState(todayDayIndex);
  // Spread into separate arguments, so the columns must stand in the order in which
  // resolveWeeklyHours takes them.
  const hours = resolveWeeklyHours(...columns);
  const nameOf = (code: (typeof hours.days)[number]['code']) => t(`businessProfile.day${code}`);
  const line = (label: string, text: string) => (
    <AText style={{ color: tone.ink }}>{`${label} : ${text}`}</AText>
  );

  // The hooks stand above these returns, as React needs the same hooks in the same order whatever
  // the mode is.
  if (hours.mode === 'NONE') return null;
  if (hours.mode === 'SINGLE') return line(t('shopHours.hours'), `${hours.singleStart} — ${hours.singleEnd}`);
  if (hours.mode === 'DAYS_ONLY') {
    const open = hours.days.filter((day) => day.open).map((day) => nameOf(day.code));
    return line(t('shopHours.days'), open.join(', '));
  }
  // An index without a day falls back to the first one; this mode is taken to hold at least one
  // day.
  const shown = hours.days[selected] ?? hours.days[0]!;
  return (
    <View style={styles.hours}>
      {line(t('shopHours.hours'), shown.open ? `${shown.start} — ${shown.end}` : t('shopHours.closed'))}
      <View style={styles.chips}>
        {hours.days.map((day, index) => {
          // Compared by the day itself and not by index, so that after the fallback the first
          // day's button is the one marked.
          const isSelected = day === shown;
          return (
            <Press
              key={day.code}
              label={nameOf(day.code)}
              selected={isSelected}
              onPress={() => setSelected(index)}
              style={[
                styles.chip,
                { backgroundColor: isSelected ? tone.chipSelected : tone.chip },
                !day.open && !isSelected && styles.closed,
              ]}
            >
              <AText w={700} size="detail" style={{ color: isSelected ? tone.chipSelectedInk : tone.ink }}>
                {nameOf(day.code)}
              </AText>
            </Press>
          );
        })}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  hours: { gap: 10 },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  chip: {
    minWidth: 44,
    minHeight: 44,
    borderRadius: 22,
    paddingHorizontal: 8,
    alignItems: 'center',
    justifyContent: 'center',
  },
  closed: { opacity: 0.5 },
});
