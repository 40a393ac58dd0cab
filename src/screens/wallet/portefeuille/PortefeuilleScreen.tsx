import { ActivityIndicator, ScrollView, StyleSheet, View } from 'react-native';
import { getWalletHistory, getWalletOverview, type WalletOverview, type WalletPage } from '@/api/wallet';
import { useTranslation } from '@/i18n/I18nProvider';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { formatMomentAhead, isMoment } from '@/services/dates';
import { HeroButton, LinkText, OutlineButton } from '@/ui/buttons';
import { DiagonalFill } from '@/ui/gradient';
import { AubeHeader } from '@/ui/header';
import { ListCard } from '@/ui/ListCard';
import { OfflineBanner } from '@/ui/OfflineBanner';
import { Press } from '@/ui/press';
import { AubeScreen, GlassCard, useScrollEnd } from '@/ui/screen';
import { Tag } from '@/ui/tags';
import { AText, SectionLabel } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { useReplies } from '@/ui/useReplies';
import { useSubmission } from '@/ui/useSubmission';
import { ApproxAmount } from '../ApproxAmount';
import { EntryRow } from '../EntryRow';
import { formatFrancs } from '../labels';

const SHOWN_ENTRIES = 5;

/** A person's own money: how much there is, what happened last, and the ways in and out. */
export function PortefeuilleScreen() {
  const { t } = useTranslation();
  const { palette } = useAube();
  const scrollEnd = useScrollEnd();
  const { replies, isStale, readAt, loading, reload } = useReplies<{
    overview: WalletOverview;
    history: WalletPage;
  }>('wallet', { overview: getWalletOverview, history: () => getWalletHistory('all') });
  const { busy, submit } = useSubmission();
  const { overview, history } = replies;
  return (
    <AubeScreen>
      <AubeHeader title={t('wallet.title')} screen="Portefeuille" />
      {overview && isStale && <OfflineBanner readAt={readAt} />}
      <ScrollView contentContainerStyle={{ paddingBottom: scrollEnd }}>
        {overview ? (
          <Wallet overview={overview} entries={history?.entries.slice(0, SHOWN_ENTRIES) ?? []} />
        ) : loading || busy ? (
          <ActivityIndicator size="large" color={palette.brand} style={styles.spinner} />
        ) : (
          <Unavailable onRetry={() => submit(reload)} />
        )}
      </ScrollView>
    </AubeScreen>
  );
}

function Unavailable({ onRetry }: { onRetry: () => void }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  return (
    <GlassCard pad={[20, 20]} mt={20}>
      <AText w={700} size="lead">
        {t('wallet.unavailable')}
      </AText>
      <AText size="body" style={[styles.text, { color: palette.muted }]}>
        {t('wallet.unavailableText')}
      </AText>
      <OutlineButton label={t('wallet.retry')} onPress={onRetry} style={styles.retry} />
    </GlassCard>
  );
}

function Wallet({ overview, entries }: { overview: WalletOverview; entries: WalletPage['entries'] }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const navigation = useNavigation();
  const { userId } = useParams<'Portefeuille'>();
  const { pendingCount } = overview;
  return (
    <>
      <BalanceCard overview={overview} />
      {overview.freeze?.frozen && <Freeze until={overview.freeze.until} />}
      {pendingCount > 0 && (
        <Press
          label={pendingLabel(pendingCount)}
          onPress={() => navigation.navigate('HistoriquePm', { initialFilter: 'pending' })}
          hitSlop={10}
          style={styles.pending}
        >
          <Tag tone="amber" label={pendingLabel(pendingCount)} />
        </Press>
      )}
      <View style={styles.buttons}>
        <HeroButton
          label={t('wallet.add')}
          onPress={() => navigation.navigate('AjouterArgent')}
          style={styles.button}
        />
        <OutlineButton
          label={t('wallet.withdraw')}
          onPress={() => navigation.navigate('RetirerArgent')}
          style={[styles.button, styles.withdraw]}
        />
      </View>
      <SectionLabel>{t('wallet.latest')}</SectionLabel>
      {entries.length > 0 ? (
        <ListCard mt={6}>
          {entries.map((entry) => (
            <EntryRow
              key={entry.id}
              entry={entry}
              onPress={() => navigation.navigate('OperationPm', { entry })}
            />
          ))}
        </ListCard>
      ) : (
        <GlassCard mt={6}>
          <AText size="body" style={{ lineHeight: 23, color: palette.muted }}>
            {t('wallet.noEntries')}
          </AText>
        </GlassCard>
      )}
      <View style={styles.links}>
        <LinkText
          label={t('walletTransfer.title')}
          onPress={() => navigation.navigate('VirementCommerce', { userId })}
        />
        <LinkText label={t('wallet.fullHistory')} onPress={() => navigation.navigate('HistoriquePm')} />
        <LinkText label={t('wallet.protected')} onPress={() => navigation.navigate('ProtectionPm')} />
        <LinkText
          label={t('wallet.changePin')}
          onPress={() => navigation.navigate('CodeSecret', { mode: 'change' })}
        />
      </View>
    </>
  );

  function pendingLabel(count: number): string {
    return count === 1 ? t('wallet.pendingOne') : t('wallet.pendingMany', { count });
  }
}

function BalanceCard({ overview }: { overview: WalletOverview }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  return (
    <View style={[styles.balance, { backgroundColor: palette.hero.colors[0] }]}>
      <DiagonalFill {...palette.hero} flat={palette.hero.colors[0]} />
      <AText size="message" style={styles.white}>
        {t('wallet.balance')}
      </AText>
      <AText w={700} numberOfLines={1} adjustsFontSizeToFit style={[styles.white, styles.figure]}>
        {formatFrancs(overview.balance)}
      </AText>
      <ApproxAmount amountF={overview.balance} color={WHITE} size={14} />
      <View style={styles.parts}>
        <Part label={t('wallet.withdrawable')} amount={overview.withdrawable} />
        <Part label={t('wallet.cashback')} amount={overview.cashbackLocked} />
      </View>
    </View>
  );
}

const Part = ({ label, amount }: { label: string; amount: number }) => (
  <View style={styles.part}>
    <AText size="detail" style={styles.white}>
      {label}
    </AText>
    <AText w={600} size="item" style={styles.white}>
      {formatFrancs(amount)}
    </AText>
  </View>
);

function Freeze({ until }: { until?: string | null }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const color = palette.amber.tx;
  return (
    <GlassCard style={{ backgroundColor: palette.amber.bg }}>
      <AText w={700} size="item" style={{ color }}>
        {t('wallet.frozen')}
      </AText>
      <AText size="message" style={[styles.text, { color }]}>
        {isMoment(until)
          ? t('wallet.frozenUntil', { date: formatMomentAhead(until) })
          : t('wallet.frozenText')}
      </AText>
    </GlassCard>
  );
}

const WHITE = '#FFFFFF';

const styles = StyleSheet.create({
  spinner: { marginTop: 80 },
  text: { lineHeight: 22, marginTop: 6 },
  retry: { marginTop: 16 },
  balance: { marginTop: 18, marginHorizontal: 20, borderRadius: 26, padding: 20, overflow: 'hidden' },
  white: { color: WHITE },
  figure: { fontSize: 38, marginTop: 2 },
  parts: { flexDirection: 'row', gap: 12, marginTop: 16 },
  part: { flex: 1, gap: 2 },
  pending: { alignSelf: 'flex-start', marginTop: 14, marginLeft: 20 },
  buttons: { flexDirection: 'row', gap: 12, marginTop: 18, marginHorizontal: 20 },
  button: { flex: 1 },
  withdraw: { minHeight: 64, borderRadius: 32 },
  links: { gap: 26, marginTop: 28 },
});
