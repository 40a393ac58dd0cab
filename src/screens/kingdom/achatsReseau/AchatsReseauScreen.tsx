/*
 * Shows the purchases that earned the user a commission, newest state or last known copy alike.
 * `useReplies` fetches them and tells whether they are stale, and the screen picks between loading
 * bars, a notice that nothing is known, and the list. Each purchase is drawn by `Purchase`, with
 * the buyer and the commission above a line of details.
 */
import { StyleSheet, View } from 'react-native';
import { getNetworkPurchases, type NetworkPurchase } from '@/api/kingdom';
import { useTranslation } from '@/i18n/I18nProvider';
import { formatDayAndMonth } from '@/services/dates';
import { EmptyList } from '@/ui/EmptyList';
import { fmtF } from '@/ui/format';
import { AubeHeader } from '@/ui/header';
import { LongListCard } from '@/ui/ListCard';
import { LoadingBars } from '@/ui/LoadingBars';
import { OfflineBanner } from '@/ui/OfflineBanner';
import { AubeScreen, useScrollEnd } from '@/ui/screen';
import { AText, ItemName } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { useReplies } from '@/ui/useReplies';
import { NoConnection } from '../NoConnection';

/** What people of the user's kingdom bought, as far as it earned the user something. */
export function AchatsReseauScreen() {
  const { t } = useTranslation();
  const { palette } = useAube();
  const scrollEnd = useScrollEnd();
  // The reply is found under the name given here, `list`. Bars show during loading, `NoConnection`
  // only once loading has ended without a reply, and the list as soon as there is one. A stale
  // reply still counts as a reply: it is shown under a banner with its time.
  const { replies, isStale, readAt, loading } = useReplies('achatsReseau', { list: getNetworkPurchases });
  return (
    <AubeScreen>
      <AubeHeader title={t('achatsReseau.title')} screen="AchatsReseau" />
      <AText style={[styles.subtitle, { color: palette.muted }]}>{t('achatsReseau.subtitle')}</AText>
      {loading && <LoadingBars count={3} />}
      {!loading && !replies.list && <NoConnection />}
      {replies.list && (
        <>
          {isStale && <OfflineBanner readAt={readAt} />}
          <LongListCard
            data={replies.list.purchases}
            keyExtractor={({ id }) => id}
            renderItem={({ item }) => <Purchase purchase={item} />}
            ListEmptyComponent={<EmptyList>{t('achatsReseau.noAchatsYet')}</EmptyList>}
            contentContainerStyle={{ paddingBottom: scrollEnd }}
          />
        </>
      )}
    </AubeScreen>
  );
}

/** French whatever the language, as its amounts are. */
function Purchase({ purchase }: { purchase: NetworkPurchase }) {
  const { palette } = useAube();
  // Two amounts are at play: the commission, shown with a plus sign, is what the user earned,
  // while the transaction amount in the second line is what the buyer paid.
  const { buyerName, businessName, transactionAmount, commissionAmount, createdAt } = purchase;
  // An empty part is dropped by `filter(Boolean)` before the join, so a purchase without a
  // business name reads as amount, one dot, date, and not with two dots in a row.
  const about = [`Achat de ${fmtF(transactionAmount)}`, businessName, formatDayAndMonth(createdAt, 'fr')];
  return (
    <View accessible style={styles.row}>
      <View style={styles.line}>
        <ItemName w={600} size="item" style={styles.name}>
          {buyerName}
        </ItemName>
        <AText w={700} size="item" style={{ color: palette.brand }}>
          {`+ ${fmtF(commissionAmount)}`}
        </AText>
      </View>
      <AText size="detail" style={{ color: palette.muted }}>
        {about.filter(Boolean).join(' · ')}
      </AText>
    </View>
  );
}

/**
 * `name` takes the free width, so a long buyer's name gives way before the commission does, and
 * `baseline` keeps the two texts on one line of writing.
 */
const styles = StyleSheet.create({
  subtitle: { marginHorizontal: 26, marginTop: 8 },
  row: { paddingVertical: 12, gap: 2 },
  line: { flexDirection: 'row', alignItems: 'baseline', gap: 12 },
  name: { flex: 1 },
});
