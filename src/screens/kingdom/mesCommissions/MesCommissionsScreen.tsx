import { ScrollView, StyleSheet, View } from 'react-native';
import { getReferralBalance, type ReferralBalance } from '@/api/kingdom';
import { useTranslation } from '@/i18n/I18nProvider';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { HeroButton } from '@/ui/buttons';
import { AubeHeader } from '@/ui/header';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { LoadingBars } from '@/ui/LoadingBars';
import { OfflineBanner } from '@/ui/OfflineBanner';
import { Press } from '@/ui/press';
import { AubeScreen, GlassCard, useScrollEnd } from '@/ui/screen';
import { AText, wholeWord } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { useReplies } from '@/ui/useReplies';
import { figureOf } from '../figures';
import { GoldCard } from '../GoldCard';
import { NoConnection } from '../NoConnection';

/** What the kingdom has paid into the user's wallet, by where it came from. */
export function MesCommissionsScreen() {
  const { t } = useTranslation();
  const { userId } = useParams<'MesCommissions'>();
  const { replies, isStale, readAt, loading } = useReplies(`commissions:${userId}`, {
    balance: getReferralBalance,
  });
  return (
    <AubeScreen>
      <AubeHeader title={t('mesCommissions.title')} screen="MesCommissions" />
      {loading && <LoadingBars />}
      {!loading && !replies.balance && <NoConnection />}
      {replies.balance && isStale && <OfflineBanner readAt={readAt} />}
      {replies.balance && <Received balance={replies.balance} userId={userId} />}
    </AubeScreen>
  );
}

const SOURCES = [
  { key: 'networkPurchases', field: 'purchaseBalance', route: 'AchatsReseau' },
  { key: 'programs', field: 'programBalance', route: 'MesProgrammes' },
  { key: 'refunds', field: 'refundBalance', route: 'Portefeuille' },
] as const;

interface ReceivedProps {
  balance: ReferralBalance;
  userId: string;
}

function Received({ balance, userId }: ReceivedProps) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const navigation = useNavigation();
  const scrollEnd = useScrollEnd();
  return (
    <ScrollView contentContainerStyle={{ paddingBottom: scrollEnd }}>
      <GoldCard colors={['#B8861A', '#E3B445']}>
        <AText w={600} style={styles.onGold}>
          {t('mesCommissions.receivedLabel')}
        </AText>
        <AText w={700} numberOfLines={1} adjustsFontSizeToFit style={[styles.onGold, styles.total]}>
          {figureOf(balance, (of) => of.accruedBalance)}
        </AText>
        <AText size="message" style={styles.onGold}>
          {t('mesCommissions.receivedHint1')}
        </AText>
        <AText size="message" style={styles.onGold}>
          {t('mesCommissions.receivedHint2')}
        </AText>
      </GoldCard>
      {SOURCES.map(({ key, field, route }) => {
        const label = t(`mesCommissions.${key}RowLabel`);
        const amount = figureOf(balance, (of) => of[field]);
        return (
          <Press
            key={key}
            label={`${label}, ${amount}`}
            onPress={() => navigation.navigate(route, { userId })}
          >
            <GlassCard mt={10} style={styles.source}>
              <View style={styles.line}>
                <AText w={600} size="item" {...wholeWord(label)} style={styles.fill}>
                  {label}
                </AText>
                <AText w={700} size="item" style={{ color: palette.brand }}>
                  {amount}
                </AText>
                <Icon d={icons.forward} color={palette.muted} size={18} stroke={2} />
              </View>
              <AText size="detail" style={{ color: palette.muted }}>
                {t(`mesCommissions.${key}Explain`)}
              </AText>
            </GlassCard>
          </Press>
        );
      })}
      <HeroButton
        label={t('mesCommissions.openWallet')}
        onPress={() => navigation.navigate('Portefeuille', { userId })}
        style={styles.button}
      />
      <AText size="detail" style={[styles.note, { color: palette.muted }]}>
        {t('mesCommissions.traceNote')}
      </AText>
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  onGold: { color: '#FFFFFF' },
  total: { fontSize: 38, marginVertical: 4 },
  source: { borderRadius: 22, gap: 6 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  button: { marginHorizontal: 20, marginTop: 22 },
  note: { textAlign: 'center', marginHorizontal: 36, marginTop: 14 },
});
