/*
 * Turns the hours columns of a business row into a card with an open or closed tag, followed by
 * one time range or a row per day. The columns are resolved once per render, and both the tag and
 * the rows come from that result. Each day row then converts its times to minutes and places a
 * coloured bar on a track by percentages.
 */
import { StyleSheet, View } from 'react-native';
import type { BusinessRow } from '@/db/rows';
import { useTranslation } from '@/i18n/I18nProvider';
import {
  findOpening,
  hoursColumnsOf,
  minutesOf,
  type ResolvedDay,
  resolveWeeklyHours,
  shortTime,
  todayDayIndex,
} from '@/services/profile/weeklyHours';
import { GlassCard } from '@/ui/screen';
import { Tag } from '@/ui/tags';
import { AText, SectionLabel } from '@/ui/text';
import { useAube } from '@/ui/theme';

/** When the business is open; nothing when no times are known. */
export function HoursCard({ business }: { business: BusinessRow }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const hours = resolveWeeklyHours(...hoursColumnsOf(business));
  // Past this check hours has one of the two modes the card can draw: SINGLE gives one range,
  // PER_DAY a row per day, in the order that todayDayIndex counts in.
  if (hours.mode !== 'PER_DAY' && hours.mode !== 'SINGLE') return null;
  const { isOpen, closesAt } = findOpening(hours);
  return (
    <>
      <SectionLabel>{t('businessProfile.sectionHours')}</SectionLabel>
      <GlassCard mt={6}>
        <View style={styles.state}>
          <Tag
            label={t(isOpen ? 'businessProfile.openNow' : 'businessProfile.closedNow')}
            tone={isOpen ? 'green' : 'grey'}
          />
          {isOpen && closesAt && (
            <AText size="detail" style={{ color: palette.muted }}>
              {t('businessProfile.openUntil', { time: shortTime(closesAt) })}
            </AText>
          )}
        </View>
        {hours.mode === 'SINGLE' ? (
          <AText
            w={600}
            size="item"
          >{`${shortTime(hours.singleStart)} → ${shortTime(hours.singleEnd)}`}</AText>
        ) : (
          hours.days.map((day, index) => (
            <DayRow key={day.code} day={day} isToday={index === todayDayIndex()} />
          ))
        )}
      </GlassCard>
    </>
  );
}

/** The bar stands for 5:00 to 23:00. */
const BAR_START = 300;
/**
 * 1080 minutes is 18 hours, the distance from 300 (5:00) to 1380 (23:00).
 */
const BAR_LENGTH = 1080;

function DayRow({ day, isToday }: { day: ResolvedDay; isToday: boolean }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const start = minutesOf(day.start);
  // Share of the track before opening: 8:00 is minute 480, so (480 - 300) / 1080 puts the left
  // edge at about 17%.
  const left = Math.max(0, (start - BAR_START) / BAR_LENGTH);
  // 8:00 to 18:00 lasts 600 minutes and fills about 56%. The cap of 1 - left stops the bar at the
  // track's end: 20:00 to 23:59 would want 22% but has 17% left. The floor of 4% keeps a half-hour
  // opening visible, which by itself would get under 3%.
  const width = Math.max(0.04, Math.min(1 - left, (minutesOf(day.end) - start) / BAR_LENGTH));
  const times = day.open
    ? `${shortTime(day.start)}–${shortTime(day.end)}`
    : t('businessProfile.dayClosedShort');
  return (
    <View style={styles.day}>
      <AText w={isToday ? 700 : 400} size="detail" style={{ width: 38 }}>
        {t(`businessProfile.day${day.code}`)}
      </AText>
      <View style={[styles.bar, { backgroundColor: palette.hairline }]}>
        {day.open && (
          <View
            style={[
              styles.filled,
              { left: `${left * 100}%`, width: `${width * 100}%`, backgroundColor: palette.brand },
            ]}
          />
        )}
      </View>
      <AText
        w={isToday ? 700 : 400}
        size="detail"
        style={{ width: 96, textAlign: 'right', color: isToday ? palette.brand : palette.ink }}
      >
        {times}
      </AText>
    </View>
  );
}

const styles = StyleSheet.create({
  state: { flexDirection: 'row', alignItems: 'center', gap: 10, marginBottom: 8 },
  day: { flexDirection: 'row', alignItems: 'center', gap: 10, paddingVertical: 5 },
  bar: { flex: 1, height: 8, borderRadius: 4, overflow: 'hidden' },
  filled: { position: 'absolute', top: 0, bottom: 0, borderRadius: 4 },
});
