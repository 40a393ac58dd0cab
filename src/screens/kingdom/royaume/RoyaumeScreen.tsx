import { useEffect } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import type { RoyaumeMembers } from '@/api/kingdom';
import { useTranslation } from '@/i18n/I18nProvider';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { IconBadge } from '@/ui/badges';
import { OutlineButton } from '@/ui/buttons';
import { AubeHeader } from '@/ui/header';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { ListCard } from '@/ui/ListCard';
import { ListRow } from '@/ui/ListRow';
import { LoadingBars } from '@/ui/LoadingBars';
import { OfflineBanner } from '@/ui/OfflineBanner';
import { Press } from '@/ui/press';
import { AubeScreen, GlassCard, useScrollEnd } from '@/ui/screen';
import { AText, SectionLabel } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { FigureRow } from '../FigureRow';
import { figureOf } from '../figures';
import { GoldCard } from '../GoldCard';
import { NoConnection } from '../NoConnection';
import { type Kingdom, useKingdom } from './useKingdom';

/** Whom the user has brought in, how they do, and what it earns. */
export function RoyaumeScreen() {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const { userId } = useParams<'Royaume'>();
  const { kingdom, hasNoCode, loading } = useKingdom(userId);

  useEffect(() => {
    if (hasNoCode) navigation.replace('MonPedigree', { userId });
  }, [hasNoCode, navigation, userId]);

  return (
    <AubeScreen>
      <AubeHeader title={t('royaume.title')} screen="Royaume" />
      {loading || hasNoCode ? (
        <LoadingBars count={3} height={150} />
      ) : kingdom ? (
        <Page kingdom={kingdom} userId={userId} />
      ) : (
        <NoConnection what="Kingdom" />
      )}
    </AubeScreen>
  );
}

const GOLD = ['#B58A10', '#E8B84A'] as const;

function Page({ kingdom, userId }: { kingdom: Kingdom; userId: string }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const navigation = useNavigation();
  const scrollEnd = useScrollEnd();
  const { overview, members, balance } = kingdom;
  const commissions = overview?.commissionsGenerated;
  return (
    <ScrollView contentContainerStyle={{ paddingBottom: scrollEnd }}>
      {kingdom.isStale && <OfflineBanner readAt={kingdom.readAt} />}
      <CodeCard kingdom={kingdom} />
      {members && <Alerts members={members} />}

      <SectionLabel>{t('royaume.health')}</SectionLabel>
      <View style={styles.tiles}>
        <Tile label={t('royaume.users')} value={figureOf(overview, (of) => of.userCount, String)} />
        <Tile label={t('royaume.businesses')} value={figureOf(overview, (of) => of.businessCount, String)} />
        <Tile
          label={t('royaume.activeBusinesses')}
          value={figureOf(overview, (of) => of.activeBusinessCount, String)}
          color={palette.brand}
        />
        <Tile
          label={t('royaume.inactiveBusinesses')}
          value={figureOf(overview, (of) => of.inactiveBusinessCount, String)}
          color={palette.amber.accent}
        />
      </View>

      <SectionLabel>{t('royaume.produces')}</SectionLabel>
      <ListCard mt={6}>
        <FigureRow label={t('royaume.sales')} value={figureOf(overview, (of) => of.salesGenerated)} />
        <FigureRow
          label={t('royaume.purchases')}
          caption={t('royaume.purchasesCaption')}
          value={figureOf(overview, (of) => of.networkPurchases)}
        />
      </ListCard>

      <SectionLabel>{t('royaume.commissions')}</SectionLabel>
      <ListCard mt={6}>
        <FigureRow
          label={t('royaume.purchases')}
          caption={t('royaume.purchaseShare')}
          value={figureOf(overview, () => commissions?.purchase)}
        />
        <FigureRow
          label={t('royaume.programs')}
          caption={t('royaume.programsCaption')}
          value={figureOf(overview, () => commissions?.program)}
        />
        <FigureRow
          label={t('royaume.total')}
          value={figureOf(overview, () => commissions?.total)}
          color={palette.brand}
        />
      </ListCard>

      <Received
        amount={figureOf(balance, (of) => of.accruedBalance)}
        onPress={() => navigation.navigate('MesCommissions', { userId })}
      />

      <SectionLabel>{t('royaume.explore')}</SectionLabel>
      <ListCard mt={6}>
        <ListRow
          wraps
          picture={<IconBadge d={icons.crown} size={42} />}
          title={t('royaume.tree')}
          subtitle={t('royaume.treeText')}
          onPress={() => navigation.navigate('MonPedigree', { userId })}
        />
        <ListRow
          wraps
          picture={<IconBadge d={icons.shop} tone="orange" size={42} />}
          title={t('royaume.myBusinesses')}
          subtitle={t('royaume.myBusinessesText')}
          onPress={() => navigation.navigate('RoyaumeMesCommerces', { userId })}
        />
        <ListRow
          wraps
          picture={<IconBadge d={icons.list} tone="blue" size={42} />}
          title={t('royaume.activityLog')}
          subtitle={t('royaume.activityLogText')}
          onPress={() => navigation.navigate('ActivityLog', { userId })}
        />
        <ListRow
          wraps
          picture={<IconBadge d={icons.people} tone="amber" size={42} />}
          title={t('royaume.network')}
          subtitle={t('royaume.networkText')}
          onPress={() => navigation.navigate('ReseauTabs')}
        />
      </ListCard>
    </ScrollView>
  );
}

function CodeCard({ kingdom: { code, stats, sponsorName } }: { kingdom: Kingdom }) {
  const { t } = useTranslation();
  const figures = [
    { label: t('royaume.referrals'), value: figureOf(stats, (of) => of.totalNetworkSize, String) },
    { label: t('royaume.active'), value: figureOf(stats, (of) => of.totalActive, String) },
    { label: t('royaume.thisMonth'), value: figureOf(stats, (of) => of.commissionThisMonth) },
  ];
  return (
    <GoldCard colors={GOLD}>
      <AText w={600} style={styles.onGold}>
        {t('royaume.banner')}
      </AText>
      {code && (
        <AText w={700} size="headline" style={styles.onGold}>
          {t('royaume.code', { code })}
        </AText>
      )}
      <View style={styles.figures}>
        {figures.map(({ label, value }) => (
          <View key={label} accessible style={styles.fill}>
            <AText w={700} size="figure" numberOfLines={1} adjustsFontSizeToFit style={styles.onGold}>
              {value}
            </AText>
            <AText size="detail" style={styles.onGold}>
              {label}
            </AText>
          </View>
        ))}
      </View>
      <AText size="message" style={[styles.onGold, styles.sponsor]}>
        {t('royaume.sponsor', { name: sponsorName })}
      </AText>
    </GoldCard>
  );
}

/** At most two: the first business that slows down, and how many are new. */
function Alerts({ members }: { members: RoyaumeMembers }) {
  const { businesses } = members;
  const { t } = useTranslation();
  const { palette } = useAube();
  const navigation = useNavigation();
  const slowing = businesses.find(({ state }) => state === 'SLOWING');
  const newCount = businesses.filter(({ state }) => state === 'NEW').length;
  if (!slowing && newCount === 0) return null;
  return (
    <>
      <SectionLabel>{t('royaume.alerts')}</SectionLabel>
      {slowing && (
        <GlassCard mt={6} style={[styles.alert, { backgroundColor: palette.amber.bg }]}>
          <IconBadge d={icons.bell} tone="amber" size={42} />
          <View style={styles.fill}>
            <AText w={700} size="item" style={{ color: palette.amber.tx }}>
              {t('royaume.slowingTitle')}
            </AText>
            <AText size="message" style={{ color: palette.amber.tx }}>
              {t('royaume.slowingText', { businessName: slowing.businessName })}
            </AText>
            <OutlineButton
              label={t('royaume.viewBusiness')}
              onPress={() => navigation.navigate('RoyaumeBusinessProfile', { memberId: slowing.businessId })}
              style={styles.alertButton}
            />
          </View>
        </GlassCard>
      )}
      {newCount > 0 && (
        <GlassCard mt={slowing ? 10 : 6} style={[styles.alert, { backgroundColor: palette.brandSoft }]}>
          <IconBadge d={icons.trendUp} size={42} />
          <View style={styles.fill}>
            <AText w={700} size="item" style={{ color: palette.brand }}>
              {t('royaume.growingTitle')}
            </AText>
            <AText size="message">
              {newCount === 1 ? t('royaume.newBusiness') : t('royaume.newBusinesses', { count: newCount })}
            </AText>
          </View>
        </GlassCard>
      )}
    </>
  );
}

function Tile({ label, value, color }: { label: string; value: string; color?: string }) {
  const { palette } = useAube();
  return (
    <GlassCard pad={[16, 16]} mt={0} style={styles.tile}>
      <View accessible>
        <AText w={700} size="headline" style={{ color: color ?? palette.ink }}>
          {value}
        </AText>
        <AText size="detail" style={{ color: palette.muted }}>
          {label}
        </AText>
      </View>
    </GlassCard>
  );
}

function Received({ amount, onPress }: { amount: string; onPress: () => void }) {
  const { t } = useTranslation();
  const label = t('royaume.received');
  return (
    <Press label={`${label}, ${amount}`} onPress={onPress}>
      <GoldCard colors={GOLD}>
        <View style={styles.received}>
          <View style={styles.fill}>
            <AText size="message" style={styles.onGold}>
              {label}
            </AText>
            <AText w={700} size="headline" style={styles.onGold}>
              {amount}
            </AText>
          </View>
          <Icon d={icons.forward} color={ON_GOLD} size={22} stroke={2.2} />
        </View>
      </GoldCard>
    </Press>
  );
}

/** White would be lost on the light end of the gold. */
const ON_GOLD = '#2A1D02';

const styles = StyleSheet.create({
  fill: { flex: 1 },
  onGold: { color: ON_GOLD },
  figures: { flexDirection: 'row', gap: 10, marginTop: 14 },
  sponsor: { marginTop: 14 },
  alert: { flexDirection: 'row', gap: 12 },
  alertButton: { marginTop: 10, alignSelf: 'flex-start', minHeight: 44 },
  tiles: { flexDirection: 'row', flexWrap: 'wrap', gap: 10, marginHorizontal: 20, marginTop: 6 },
  tile: { marginHorizontal: 0, flexGrow: 1, flexBasis: '45%' },
  received: { flexDirection: 'row', alignItems: 'center', gap: 10 },
});
