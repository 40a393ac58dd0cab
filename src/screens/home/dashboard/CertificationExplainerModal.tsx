import { ScrollView, StyleSheet, View } from 'react-native';
import Svg, { Path } from 'react-native-svg';
import { useTranslation } from '@/i18n/I18nProvider';
import { Layer } from '@/ui/Layer';
import { Press } from '@/ui/press';
import { AText } from '@/ui/text';

const GOLD = '#F5D27A';

/** What the certificate is worth; dark and golden in every theme. */
export function CertificationExplainerModal({ visible, onClose }: { visible: boolean; onClose: () => void }) {
  const { t } = useTranslation();
  return (
    <Layer visible={visible} onBack={onClose}>
      <View style={styles.veil}>
        <View accessibilityViewIsModal style={styles.card}>
          <ScrollView alwaysBounceVertical={false} contentContainerStyle={styles.content}>
            <Svg width={64} height={64} viewBox="0 0 24 24">
              <Path d="M6 4h12l4 6-10 11L2 10z" fill={GOLD} />
              <Path d="M2 10h20M9 4l-2 6 5 11 5-11-2-6" fill="none" stroke="#8A5A0B" strokeWidth={0.9} />
            </Svg>
            <AText w={600} size="caption" accessibilityRole="header" style={styles.heading}>
              {t('certExplainer.title').toUpperCase()}
            </AText>
            <AText w={700} size="item" style={styles.text}>
              {t('certExplainer.mainText')}
            </AText>
            <AText size="message" style={styles.text}>
              {t('certExplainer.bodyText')}
            </AText>
            <AText w={500} size="message" style={[styles.text, { color: GOLD, fontStyle: 'italic' }]}>
              {t('certExplainer.tagline')}
            </AText>
            <Press label={t('monPedigree.understoodButton')} onPress={onClose} style={styles.button}>
              <AText w={700} size="item" style={{ color: '#14231E' }}>
                {t('monPedigree.understoodButton')}
              </AText>
            </Press>
          </ScrollView>
        </View>
      </View>
    </Layer>
  );
}

const styles = StyleSheet.create({
  veil: { flex: 1, justifyContent: 'center', padding: 24, backgroundColor: 'rgba(0, 0, 0, .6)' },
  card: { maxHeight: '90%', borderRadius: 30, backgroundColor: '#14231E', overflow: 'hidden' },
  content: { padding: 24, gap: 14, alignItems: 'center' },
  heading: { color: GOLD, letterSpacing: 1, textAlign: 'center' },
  text: { color: '#FFFFFF', lineHeight: 24, textAlign: 'center' },
  button: {
    alignSelf: 'stretch',
    minHeight: 54,
    marginTop: 6,
    borderRadius: 27,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: GOLD,
  },
});
