/*
 * Lets the user enter hours, a title and whether the slot blocks booking, for a day that is shown
 * but can't be changed here. The form keeps none of these values: each edit goes to the parent
 * through `onChange` and comes back as `slot`. Saving runs through a submission, which supplies
 * the button's busy state and the error shown in the frame.
 */
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { useBackKey } from '@/navigation/useBackKey';
import { formatFullDay } from '@/services/dates';
import { HeroButton } from '@/ui/buttons';
import { FormFrame } from '@/ui/FormFrame';
import { Field, FormLabel } from '@/ui/fields';
import { AubeHeader } from '@/ui/header';
import { GlassCard } from '@/ui/screen';
import { TimeRangeSlider } from '@/ui/TimeRangeSlider';
import { Toggle } from '@/ui/Toggle';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { useSubmission } from '@/ui/useSubmission';
import type { Slot } from './useCalendar';

interface SlotFormProps {
  day: Date;
  slot: Slot;
  /**
   * Gets only the fields that changed, so the parent has to merge them into the slot; replacing it
   * would lose the others.
   */
  onChange: (part: Partial<Slot>) => void;
  /**
   * Has to reject when saving fails, as that is how the submission learns of an error. Closing
   * after success is left to the parent.
   */
  onSave: () => Promise<void>;
  onClose: () => void;
}

/** Puts something into the agenda of the chosen day. */
export function SlotForm({ day, slot, onChange, onSave, onClose }: SlotFormProps) {
  const { t, language } = useTranslation();
  const { palette } = useAube();
  const { submit, busy, error } = useSubmission();
  // The form is not a route of its own but takes the place of the week, so the back key is made to
  // do the same as the arrow in the header.
  useBackKey(onClose);
  return (
    <>
      <AubeHeader title={t('calendar.newSlotTitle')} screen="Calendar" onBack={onClose} />
      <FormFrame
        error={error}
        bar={
          <HeroButton
            label={t('calendar.saveSlotButton')}
            disabled={slot.title.trim() === ''}
            loading={busy}
            onPress={() => submit(onSave)}
          />
        }
      >
        <GlassCard>
          <FormLabel>{t('calendar.dateLabel')}</FormLabel>
          <AText w={600} size="item" style={styles.day}>
            {formatFullDay(day.getTime(), language)}
          </AText>
          <TimeRangeSlider
            startMinutes={slot.startMinutes}
            endMinutes={slot.endMinutes}
            onChange={(startMinutes, endMinutes) => onChange({ startMinutes, endMinutes })}
          />
          <Field
            label={t('calendar.motifLabel')}
            placeholder={t('calendar.titlePlaceholder')}
            value={slot.title}
            onChangeText={(title) => onChange({ title })}
          />
          <View style={styles.blocking}>
            <View style={styles.fill}>
              <AText w={600}>{t('calendar.isBlockingLabel')}</AText>
              <AText size="detail" style={{ color: palette.muted }}>
                {t('calendar.isBlockingHelp')}
              </AText>
            </View>
            <Toggle
              label={t('calendar.isBlockingLabel')}
              value={slot.isBlocking}
              onValueChange={(isBlocking) => onChange({ isBlocking })}
            />
          </View>
        </GlassCard>
      </FormFrame>
    </>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  day: { marginBottom: 12 },
  blocking: { flexDirection: 'row', alignItems: 'center', gap: 12, marginTop: 18 },
});
