import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { speak, speechAvailable, stopSpeaking } from '@/platform/speech';
import { HeroButton } from '@/ui/buttons';
import { DialogFrame } from '@/ui/dialogs';
import { Glyph } from '@/ui/glyph';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { Press } from '@/ui/press';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { textSize } from '@/ui/tokens';
import { getGuide } from './guides';

interface GuideModalProps {
  /** The name of the guide: as a rule the screen's route. */
  screen?: string;
  visible: boolean;
  onClose: () => void;
}

/** Walks through the help cards of a screen, one at a time, and reads them aloud when asked. */
export function GuideModal({ screen, visible, onClose }: GuideModalProps) {
  const { palette } = useAube();
  const { t, language } = useTranslation();
  const [position, setPosition] = useState(0);

  const [wasVisible, setWasVisible] = useState(visible);
  if (visible !== wasVisible) {
    setWasVisible(visible);
    if (visible) setPosition(0);
  }
  useEffect(() => (visible ? stopSpeaking : undefined), [visible]);

  const cards = getGuide(screen, language);
  const last = cards.length - 1;
  const shown = Math.min(position, last);
  const card = cards[shown]!;

  const goOn = () => {
    stopSpeaking();
    if (shown === last) onClose();
    else setPosition(shown + 1);
  };

  return (
    <DialogFrame visible={visible} onBack={onClose}>
      <View style={styles.steps}>
        <AText w={600} size="message" style={{ color: palette.muted }}>
          {t('guide.step', { step: shown + 1, count: cards.length })}
        </AText>
        <View style={styles.dots}>
          {cards.map((_, index) => (
            <View
              key={index}
              style={[
                styles.dot,
                index === shown
                  ? { width: 22, backgroundColor: palette.brand }
                  : { backgroundColor: palette.border2 },
              ]}
            />
          ))}
        </View>
      </View>

      <View style={[styles.tile, { backgroundColor: palette.brandSoft }]}>
        <Glyph name={card.icon} size={34} color={palette.brand} />
      </View>
      <AText w={700} accessibilityRole="header" style={styles.title}>
        {card.title}
      </AText>
      <AText style={[styles.text, { color: palette.ink2 }]}>{card.text}</AText>

      {speechAvailable && (
        <Press
          label={t('guide.listen')}
          onPress={() => speak(`${card.title}. ${card.text}`, language)}
          style={[styles.listen, { backgroundColor: palette.brandSoft }]}
        >
          <Icon d={icons.sound} color={palette.brand} size={24} stroke={2} />
          <AText w={600} size="lead" style={{ color: palette.brand }}>
            {t('guide.listen')}
          </AText>
        </Press>
      )}

      <View style={styles.actions}>
        {shown < last && (
          <Press label={t('guide.skip')} onPress={onClose} style={styles.skip}>
            <AText w={600} size="item" style={{ color: palette.muted }}>
              {t('guide.skip')}
            </AText>
          </Press>
        )}
        <HeroButton
          label={t(shown === last ? 'guide.done' : 'guide.next')}
          onPress={goOn}
          style={{ flex: 1 }}
        />
      </View>
    </DialogFrame>
  );
}

const styles = StyleSheet.create({
  steps: {
    alignSelf: 'stretch',
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
  },
  dots: { flexDirection: 'row', gap: 6 },
  dot: { width: 8, height: 8, borderRadius: 4 },
  tile: {
    width: 68,
    height: 68,
    borderRadius: 22,
    marginTop: 24,
    alignSelf: 'flex-start',
    alignItems: 'center',
    justifyContent: 'center',
  },
  title: { alignSelf: 'stretch', fontSize: textSize.amount, marginTop: 18 },
  text: { alignSelf: 'stretch', fontSize: textSize.heading, lineHeight: 28, marginTop: 8 },
  listen: {
    alignSelf: 'stretch',
    minHeight: 56,
    borderRadius: 28,
    marginTop: 22,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 10,
  },
  actions: { alignSelf: 'stretch', flexDirection: 'row', alignItems: 'center', gap: 12, marginTop: 16 },
  skip: { minHeight: 64, paddingHorizontal: 16, justifyContent: 'center' },
});
