import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { useParams } from '@/navigation/useNavigation';
import { getBusinessById, updateBusinessProfile } from '@/services/accounts/businesses';
import { HeroButton } from '@/ui/buttons';
import { FormFrame } from '@/ui/FormFrame';
import { DiagonalFill } from '@/ui/gradient';
import { AubeHeader } from '@/ui/header';
import { Notice } from '@/ui/notices';
import { Press } from '@/ui/press';
import { RadioMark } from '@/ui/RadioMark';
import { AubeScreen, GlassCard } from '@/ui/screen';
import { showAnswer } from '@/ui/showAnswer';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { useSubmission } from '@/ui/useSubmission';
import { VISAGES, type Visage, visageFor } from '../visages';

type Key = Visage['key'];

/** In which colours buyers see the shop. */
export function VisageBoutiqueScreen() {
  const { businessId, userId } = useParams<'VisageBoutique'>();
  const { t } = useTranslation();
  const { palette } = useAube();
  const { submit, busy, error } = useSubmission();
  /** null until the business has been read. */
  const [saved, setSaved] = useState<Key | null>(null);
  /** null until one is tapped, which may be before the business has been read. */
  const [tapped, setTapped] = useState<Key | null>(null);
  const chosen = tapped ?? saved ?? 'cristal';
  const [done, setDone] = useState(false);

  useEffect(
    () => showAnswer(getBusinessById(businessId), (business) => setSaved(visageFor(business?.visage).key)),
    [businessId],
  );

  const save = async () => {
    await updateBusinessProfile(businessId, userId, { visage: chosen });
    setSaved(chosen);
    setDone(true);
  };

  return (
    <AubeScreen>
      <AubeHeader title={t('visage.title')} screen="VisageBoutique" />
      <FormFrame
        error={error}
        bar={
          <HeroButton
            label={t('visage.save')}
            disabled={saved === null || chosen === saved || done}
            loading={busy}
            onPress={() => submit(save)}
          />
        }
      >
        <AText size="message" style={[styles.introduction, { color: palette.muted }]}>
          {t('visage.intro')}
        </AText>
        {Object.values(VISAGES).map(({ key, label }) => (
          <Press
            key={key}
            role="radio"
            label={label}
            selected={key === chosen}
            onPress={() => {
              setTapped(key);
              setDone(false);
            }}
          >
            <GlassCard style={key === chosen && { borderWidth: 2, borderColor: palette.brand }}>
              <Preview k={key} />
              <View style={styles.line}>
                <View style={styles.fill}>
                  <AText w={700} size="item">
                    {label + (key === 'cristal' ? t('visage.default') : '')}
                  </AText>
                  <AText size="detail" style={{ color: palette.muted }}>
                    {t(`visage.${key}`)}
                  </AText>
                </View>
                <RadioMark selected={key === chosen} />
              </View>
            </GlassCard>
          </Press>
        ))}
        {done && <Notice tone="green">{t('visage.saved')}</Notice>}
      </FormFrame>
    </AubeScreen>
  );
}

/** The shop in small, without words. */
export function Preview({ k }: { k: Key }) {
  const look = visageFor(k);
  return (
    <View aria-hidden style={[styles.preview, { backgroundColor: look.bg }]}>
      <View style={styles.cover}>
        <DiagonalFill colors={look.cover} flat={look.cover[0]} />
      </View>
      <View style={[styles.head, { backgroundColor: look.dark ? '#1A1530' : '#FFFFFF' }]}>
        <View style={[styles.tile, { backgroundColor: look.soft }]} />
        <View style={styles.bars}>
          <View style={[styles.bar, { width: '70%', backgroundColor: look.ink }]} />
          <View style={[styles.bar, { width: '45%', backgroundColor: look.muted }]} />
        </View>
        <View style={styles.pill}>
          <DiagonalFill colors={look.grad} flat={look.grad[0]} />
        </View>
      </View>
      <View style={styles.tiles}>
        {[0, 1, 2].map((index) => (
          <View key={index} style={[styles.good, { backgroundColor: look.soft }]} />
        ))}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  introduction: { marginHorizontal: 26, marginTop: 12 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 12, marginTop: 12 },
  fill: { flex: 1, gap: 2 },
  preview: { height: 132, borderRadius: 18, overflow: 'hidden' },
  cover: { height: 44 },
  head: {
    marginTop: -18,
    marginHorizontal: 12,
    borderRadius: 12,
    padding: 8,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
  },
  tile: { width: 24, height: 24, borderRadius: 8 },
  bars: { flex: 1, gap: 5 },
  bar: { height: 5, borderRadius: 3 },
  pill: { width: 44, height: 16, borderRadius: 8, overflow: 'hidden' },
  tiles: { flex: 1, flexDirection: 'row', gap: 8, padding: 12 },
  good: { flex: 1, borderRadius: 10 },
});
