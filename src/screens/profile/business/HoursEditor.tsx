/*
 * Edits a week of opening hours through one visible day, while the week itself stays with the
 * parent. Only the index of the viewed day is local state; an edit builds a new week and hands it
 * to onChange, and shows once the parent passes that week back in. The slider works in minutes,
 * which are turned back into stored times on the way out.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import {
  sliderMinutes,
  timeFromMinutes,
  WEEK_DAY_CODES,
  type Week,
  type WeeklyHoursDay,
} from '@/services/profile/weeklyHours';
import { LinkText } from '@/ui/buttons';
import { RoundButton } from '@/ui/header';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { GlassCard } from '@/ui/screen';
import { TimeRangeSlider } from '@/ui/TimeRangeSlider';
import { Toggle } from '@/ui/Toggle';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';

interface HoursEditorProps {
  week: Week;
  onChange: (week: Week) => void;
}

/** The opening hours, one day at a time. */
export function HoursEditor({ week, onChange }: HoursEditorProps) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const [viewed, setViewed] = useState(0);
  const code = WEEK_DAY_CODES[viewed]!;
  const day = week[code];
  const { start, end } = sliderMinutes(day);
  // The remainder wraps the index round the week. Going back adds 6 rather than subtracting 1,
  // because in JavaScript -1 % 7 is -1, which is no valid index: from day 0, (0 + 6) % 7 gives 6.
  const turn = (days: number) => setViewed((viewed + days) % WEEK_DAY_CODES.length);
  // Copies the week and the viewed day before applying the part, so the other days and the day's
  // untouched fields survive: toggling open keeps start and end.
  const change = (part: Partial<WeeklyHoursDay>) => onChange({ ...week, [code]: { ...day, ...part } });

  // Copies the viewed day's slider times to the open days; closed days keep their own times. The
  // link that calls it is shown only while the viewed day is open.
  const applyToOpenDays = () => {
    const times = { start: timeFromMinutes(start), end: timeFromMinutes(end) };
    const days = WEEK_DAY_CODES.map((other) => [
      other,
      week[other].open ? { ...week[other], ...times } : week[other],
    ]);
    onChange(Object.fromEntries(days));
  };

  return (
    <GlassCard mt={6}>
      <View style={styles.days}>
        <RoundButton label={t('businessProfile.previousDay')} repeats onPress={() => turn(6)}>
          <Icon d={icons.back} color={palette.ink} size={20} stroke={2.2} />
        </RoundButton>
        <AText w={600} size="item" style={styles.name}>
          {t(`businessProfile.dayFull${code}`)}
        </AText>
        <RoundButton label={t('businessProfile.nextDay')} repeats onPress={() => turn(1)}>
          <Icon d={icons.forward} color={palette.ink} size={20} stroke={2.2} />
        </RoundButton>
        <Toggle
          label={t(`businessProfile.dayFull${code}`)}
          value={day.open}
          onValueChange={(open) => change({ open })}
        />
      </View>
      {day.open ? (
        <View style={{ marginTop: 14, gap: 14 }}>
          <TimeRangeSlider
            startMinutes={start}
            endMinutes={end}
            onChange={(from, to) => change({ start: timeFromMinutes(from), end: timeFromMinutes(to) })}
          />
          <LinkText label={t('businessProfile.applyToAllOpenDays')} onPress={applyToOpenDays} />
        </View>
      ) : (
        <AText size="message" style={{ color: palette.muted, marginTop: 14 }}>
          {t('businessProfile.dayClosed')}
        </AText>
      )}
    </GlassCard>
  );
}

const styles = StyleSheet.create({
  days: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  name: { flex: 1, textAlign: 'center' },
});
