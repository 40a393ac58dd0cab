import { useState } from 'react';
import { useTranslation } from '@/i18n/I18nProvider';
import type { TextKey } from '@/i18n/texts';
import { AubePageTitle } from '@/navigation/AubePageTitle';
import { useTabBarRoom } from '@/navigation/AubeTabBar';
import { AubeTabHeader } from '@/navigation/AubeTabHeader';
import { useNavigation } from '@/navigation/useNavigation';
import { hasPermission, useSession } from '@/services/accounts/session';
import type { Period } from '@/services/home/figures';
import { missingRights } from '@/sync/purge';
import { LongListCard } from '@/ui/ListCard';
import { ListRow } from '@/ui/ListRow';
import { Notice } from '@/ui/notices';
import { AubeScreen } from '@/ui/screen';
import { FilterChip, FilterRow } from '@/ui/tags';
import { SectionLabel } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { CertificationBanner } from './CertificationBanner';
import { CertificationExplainerModal } from './CertificationExplainerModal';
import { Figures, FiguresPlaceholder } from './Figures';
import { NewAdvicePill } from './NewAdvicePill';
import { useDashboard } from './useDashboard';

const PERIODS: Record<Period, TextKey> = {
  TODAY: 'dashboard.periodToday',
  WEEK: 'dashboard.periodWeek',
  MONTH: 'dashboard.periodMonth',
};

/** The third tab: what came in, what went out, what is owed, and what needs attention. */
export function DashboardScreen() {
  const { businessId, userId } = useSession();
  // Whoever comes next on this phone starts with an empty screen.
  return <Dashboard key={`${businessId}:${userId}`} />;
}

function Dashboard() {
  const { t } = useTranslation();
  const { palette } = useAube();
  const session = useSession();
  const { businessId, userId } = session;
  const navigation = useNavigation();
  const [explaining, setExplaining] = useState(false);
  const dashboard = useDashboard();
  const { period, summary, alerts } = dashboard;
  return (
    <AubeScreen>
      <LongListCard
        data={summary ? alerts : []}
        keyExtractor={(alert) => alert.articleId}
        contentContainerStyle={{ paddingBottom: useTabBarRoom() }}
        renderItem={({ item }) => (
          <ListRow
            title={item.articleName}
            amount={
              item.isOutOfStock
                ? t('dashboard.outOfStock')
                : t('dashboard.lowStock', { count: item.currentStock })
            }
            amountStyle={{ color: palette[item.isOutOfStock ? 'red' : 'amber'].accent }}
            onPress={() =>
              navigation.navigate('StockCard', { businessId, userId, articleId: item.articleId })
            }
          />
        )}
        ListHeaderComponent={
          <>
            <AubeTabHeader />
            <AubePageTitle title={t('dashboard.title')} screen="Dashboard" />
            {dashboard.isCertified && hasPermission(session, 'RESEAU_REFERENCER') && (
              <CertificationBanner
                onPress={() => navigation.navigate('Certification', { businessId, userId })}
                onInfo={() => setExplaining(true)}
              />
            )}
            <FilterRow>
              {(Object.keys(PERIODS) as Period[]).map((choice) => (
                <FilterChip
                  key={choice}
                  label={t(PERIODS[choice])}
                  selected={choice === period}
                  onPress={() => dashboard.setPeriod(choice)}
                />
              ))}
            </FilterRow>
            {missingRights(session).length > 0 && (
              <Notice tone="amber">{t('dashboard.onlyOwnRecords')}</Notice>
            )}
            {summary ? (
              <Figures
                summary={summary}
                period={period}
                periodLabel={t(PERIODS[period])}
                onlineBalance={dashboard.onlineBalance}
              />
            ) : (
              <FiguresPlaceholder />
            )}
            {/* Over the alerts: nobody would find it under a thousand of them. */}
            {summary && dashboard.hasNewAdvice && hasPermission(session, 'CONSEIL_GERER') && (
              <NewAdvicePill onPress={() => navigation.navigate('AdviceCenter', { businessId, userId })} />
            )}
            {summary && alerts.length > 0 && <SectionLabel>{t('dashboard.stockAlertsTitle')}</SectionLabel>}
          </>
        }
      />
      <CertificationExplainerModal visible={explaining} onClose={() => setExplaining(false)} />
    </AubeScreen>
  );
}
