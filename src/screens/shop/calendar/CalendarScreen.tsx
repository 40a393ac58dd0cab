/*
 * Shows the agenda of a business one week at a time and, in its place, a form for a new slot.
 * `CalendarScreen` owns the typed slot and the calendar state, so both outlast the switch between
 * the two views. `Week` draws what `useCalendar` returns and sends taps back to it. Saving adds
 * the slot to the chosen day first and then returns to the week.
 */
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { dayKey, formatFullDay, formatMonthOfYear } from '@/services/dates';
import type { CalendarEvent } from '@/services/home/calendarEvents';
import { BottomBar } from '@/ui/BottomBar';
import { HeroButton } from '@/ui/buttons';
import { EmptyList } from '@/ui/EmptyList';
import { AubeHeader, RoundButton } from '@/ui/header';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { LoadingBars } from '@/ui/LoadingBars';
import { Notice } from '@/ui/notices';
import { Press } from '@/ui/press';
import { AubeScreen, GlassCard } from '@/ui/screen';
import { AText, getTextScale } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { SlotForm } from './SlotForm';
import { type Calendar, type Slot, useCalendar } from './useCalendar';
import { weekFrom } from './week';

/**
 * Minutes since midnight: 540 is 9 × 60, so the first slot offered runs from 09:00 to 10:00.
 */
const newSlot: Slot = { startMinutes: 540, endMinutes: 600, title: '', isBlocking: true };

/** The agenda of a business: who comes when, and which hours can't be booked. */
export function CalendarScreen() {
  const [open, setOpen] = useState(false);
  // Kept here rather than in the form, because the calendar has to know whether something is being
  // typed.
  const [slot, setSlot] = useState(newSlot);
  // Any title, even a single space, counts as typing and holds the chosen day when the app is
  // opened again after midnight.
  const calendar = useCalendar(slot.title !== '');
  /** The hours stay for the next one. */
  const close = () => {
    // Title and blocking go back to their defaults. After a slot from 14:00 to 15:00, the next
    // form starts with 840 and 900 and no title; clearing the title also lets the day follow the
    // date again.
    setSlot(({ startMinutes, endMinutes }) => ({ ...newSlot, startMinutes, endMinutes }));
    setOpen(false);
  };
  return (
    <AubeScreen>
      {open ? (
        <SlotForm
          day={calendar.day}
          slot={slot}
          onChange={(part) => setSlot((typed) => ({ ...typed, ...part }))}
          onSave={async () => {
            // If adding fails, `close` isn't reached: the form stays open with everything typed,
            // and its own submission shows the error.
            await calendar.add(slot);
            close();
          }}
          onClose={close}
        />
      ) : (
        <Week calendar={calendar} onAdd={() => setOpen(true)} />
      )}
    </AubeScreen>
  );
}

/**
 * Draws the seven days from `monday` and below them the slots of `day`. The two move separately:
 * the arrows change only the week, so the heading and slots can belong to a day that isn't among
 * the seven until another is tapped. The month above is that of the Monday, so a week from 29 June
 * to 5 July is headed June.
 */
function Week({ calendar, onAdd }: { calendar: Calendar; onAdd: () => void }) {
  const { t, language } = useTranslation();
  const { palette } = useAube();
  const { day, monday, events, loading, error, markedDays, moveWeek, selectDay, remove } = calendar;
  return (
    <>
      <AubeHeader title={t('calendar.title')} screen="Calendar" />
      <ScrollView style={styles.fill} contentContainerStyle={styles.content}>
        <GlassCard>
          <View style={styles.month}>
            <RoundButton repeats label={t('calendar.previousWeek')} onPress={() => moveWeek(-1)}>
              <Icon d={icons.back} color={palette.ink} size={20} stroke={2} />
            </RoundButton>
            <AText w={600} size="item">
              {formatMonthOfYear(monday.getTime(), language)}
            </AText>
            <RoundButton repeats label={t('calendar.nextWeek')} onPress={() => moveWeek(1)}>
              <Icon d={icons.forward} color={palette.ink} size={20} stroke={2} />
            </RoundButton>
          </View>
          <View style={styles.week}>
            {weekFrom(monday).map((date, index) => (
              <Day
                key={date.getTime()}
                date={date}
                initial={t('calendar.weekdays').charAt(index)}
                selected={date.getTime() === day.getTime()}
                marked={markedDays.has(dayKey(date))}
                onPress={() => selectDay(date)}
              />
            ))}
          </View>
        </GlassCard>
        <AText w={600} size="item" accessibilityRole="header" style={styles.day}>
          {formatFullDay(day.getTime(), language)}
        </AText>
        {error && <Notice>{error}</Notice>}
        {loading ? (
          <LoadingBars count={2} />
        ) : events.length === 0 ? (
          <EmptyList>{t('calendar.noSlotsThisDay')}</EmptyList>
        ) : (
          events.map((event) => <Event key={event.id} event={event} onRemove={() => remove(event)} />)
        )}
      </ScrollView>
      <BottomBar>
        <HeroButton label={t('calendar.blockSlotButton')} onPress={onAdd} />
      </BottomBar>
    </>
  );
}

interface DayProps {
  date: Date;
  /**
   * The weekday's letter, taken from one translated string by position, so that string needs its
   * seven letters in order from Monday on.
   */
  initial: string;
  selected: boolean;
  marked: boolean;
  onPress: () => void;
}

/**
 * One day of the strip. The label is the full date, since a letter and a number say too little to
 * a screen reader; tests find the day by it as well.
 */
function Day({ date, initial, selected, marked, onPress }: DayProps) {
  const { language } = useTranslation();
  const { palette } = useAube();
  // On the brand-coloured background of the selected day, the letter, the number and the dot all
  // take the background colour of the screen to remain readable.
  const color = selected ? palette.bg : palette.ink;
  return (
    <Press
      repeats
      label={formatFullDay(date.getTime(), language)}
      selected={selected}
      onPress={onPress}
      style={[styles.date, selected && { backgroundColor: palette.brand }]}
    >
      <AText size="caption" style={{ color: selected ? color : palette.muted }}>
        {initial}
      </AText>
      <AText w={600} style={{ color }}>
        {date.getDate()}
      </AText>
      <View style={[styles.dot, marked && { backgroundColor: selected ? color : palette.brand }]} />
    </Press>
  );
}

/**
 * One slot, with its start beside the block and its hours inside. The cross is 18 wide and
 * `hitSlop` adds 13 on each side, which makes 44 to tap.
 */
function Event({ event, onRemove }: { event: CalendarEvent; onRemove: () => void }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  // A slot without a source counts as entered by hand and so can be removed. Other sources, such
  // as 'ORDER', get no cross.
  const { startTime, endTime, title, isBlocking, sourceType = 'MANUAL' } = event;
  // Orange marks hours that can't be booked; the rest wear the soft brand colour.
  const colors = isBlocking ? palette.orange : { bg: palette.brandSoft, tx: palette.brand };
  return (
    <View style={styles.event}>
      <AText size="detail" style={[styles.time, { color: palette.muted }]}>
        {startTime}
      </AText>
      <View style={[styles.block, { backgroundColor: colors.bg }]}>
        <View style={styles.fill}>
          <AText w={600} numberOfLines={2} style={{ color: colors.tx }}>
            {title}
          </AText>
          <AText size="detail" style={{ color: colors.tx }}>{`${startTime} – ${endTime}`}</AText>
        </View>
        {sourceType === 'MANUAL' && (
          <Press label={`${t('common.delete')} ${title}`} hitSlop={13} onPress={onRemove}>
            <Icon d={icons.close} color={colors.tx} size={18} stroke={2} />
          </Press>
        )}
      </View>
    </View>
  );
}

/**
 * The dot has its size in every day and only gains a colour when marked, so numbers stay level
 * across the week. The column of start times grows with the text: 44 wide at a scale of 1, 66 at
 * 1.5. That scale is read once, when the styles are created.
 */
const styles = StyleSheet.create({
  fill: { flex: 1 },
  content: { paddingBottom: 20 },
  month: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  week: { flexDirection: 'row', marginTop: 12 },
  date: { flex: 1, minHeight: 64, borderRadius: 16, alignItems: 'center', justifyContent: 'center', gap: 2 },
  dot: { width: 5, height: 5, borderRadius: 3 },
  day: { marginHorizontal: 26, marginTop: 18, marginBottom: 4 },
  event: { flexDirection: 'row', alignItems: 'flex-start', gap: 12, marginHorizontal: 20, marginTop: 10 },
  time: { width: 44 * getTextScale(), paddingTop: 12 },
  block: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: 10, borderRadius: 18, padding: 12 },
});
