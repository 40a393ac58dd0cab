/*
 * Draws a business's online balance above the journal of entries behind it. The balance and the
 * journal are two separate loads, so either can fail or arrive without the other. The journal's
 * load also brings the escrow summary, shown between the balance and the filter chips. Filtering
 * happens on the entries already loaded, and the list component holds both the chosen filter and
 * the id of the open line. Each line gets its entry and open state from there and reports presses
 * back.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import {
  type BalanceJournal,
  type BalanceJournalEntry,
  getBusinessBalance,
  getBusinessBalanceJournal,
} from '@/api/wallet';
import { useTranslation } from '@/i18n/I18nProvider';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { useSession } from '@/services/accounts/session';
import { IconBadge } from '@/ui/badges';
import { OutlineButton } from '@/ui/buttons';
import { EmptyList } from '@/ui/EmptyList';
import { formatAmount } from '@/ui/format';
import { DiagonalFill } from '@/ui/gradient';
import { AubeHeader } from '@/ui/header';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { LongListCard } from '@/ui/ListCard';
import { LoadingBars } from '@/ui/LoadingBars';
import { Notice } from '@/ui/notices';
import { Press } from '@/ui/press';
import { AubeScreen, GlassCard, useScrollEnd } from '@/ui/screen';
import { FilterChip, FilterRow } from '@/ui/tags';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { useBusinessPermission } from '@/ui/useBusinessPermission';
import { dataOf, useCachedLoad } from '@/ui/useCachedLoad';
import { JournalLine } from './JournalLine';

/**
 * The keys are compared with `entry.filter`, the values end a translation key: `in` gives
 * `businessBalance.journalFilterIn`. The chips appear in the order written here.
 */
const FILTERS = { all: 'All', in: 'In', out: 'Out' } as const;
type Filter = keyof typeof FILTERS;
/**
 * For the balance and the escrow total. The journal lines don't use it: their figures come ready
 * from `describe` and get their own " F".
 */
const money = (amount: number) => formatAmount(amount, 'XOF');

/** What a business has earned online, and how each amount came about. */
export function BusinessBalanceScreen() {
  const { t } = useTranslation();
  return (
    <AubeScreen>
      <AubeHeader title={t('businessBalance.title')} screen="BusinessBalance" />
      <Journal />
    </AubeScreen>
  );
}

/**
 * Holds the list and its state. Everything above the entries sits in the list's header, so that it
 * scrolls along with them.
 */
function Journal() {
  const { t } = useTranslation();
  const { businessId } = useParams<'BusinessBalance'>();
  const paddingBottom = useScrollEnd();
  // The business id is part of the key, so the journals of two businesses are kept apart.
  const journal = useCachedLoad(`businessBalanceJournal:${businessId}`, async () =>
    dataOf(await getBusinessBalanceJournal(businessId)),
  );
  // Changing it filters what is loaded and starts no new request.
  const [filter, setFilter] = useState<Filter>('all');
  // One id for the whole list, so at most one line is open: pressing another closes the former,
  // pressing the same one sets it back to null. A filter that hides the open entry leaves the id
  // as it is, and the line is open again when it comes back.
  const [openId, setOpenId] = useState<string | null>(null);
  // Before the journal has arrived this is an empty list, just as when no entry matches. The two
  // are told apart below by `journal.data`.
  const entries = (journal.data?.entries ?? []).filter(
    (entry) => filter === 'all' || entry.filter === filter,
  );

  // The empty state looks at the data first, then the error, then shows loading bars; a failed
  // reload thus doesn't hide a journal that was read earlier. The text on what the balance is for
  // depends on the unfiltered entries, so it stays away when merely the chosen filter matches
  // nothing. `extraData` names `openId` because a line's look depends on it as well as on its
  // entry.
  return (
    <LongListCard
      data={entries}
      keyExtractor={({ id }: BalanceJournalEntry) => id}
      extraData={openId}
      renderItem={({ item }) => (
        <JournalLine
          entry={item}
          isOpen={item.id === openId}
          onPress={() => setOpenId(item.id === openId ? null : item.id)}
        />
      )}
      contentContainerStyle={{ paddingBottom }}
      ListHeaderComponent={
        <>
          <BalanceCard onRetry={journal.reload} />
          {journal.data?.entries.length === 0 && (
            <AText size="message" style={styles.whatFor}>
              {t('businessBalance.whatFor')}
            </AText>
          )}
          {journal.data && journal.data.escrow.count > 0 && <Escrow {...journal.data.escrow} />}
          <FilterRow>
            {(Object.keys(FILTERS) as Filter[]).map((name) => (
              <FilterChip
                key={name}
                label={t(`businessBalance.journalFilter${FILTERS[name]}`)}
                selected={filter === name}
                onPress={() => setFilter(name)}
              />
            ))}
          </FilterRow>
        </>
      }
      ListEmptyComponent={
        journal.data ? (
          <EmptyList>{t('businessBalance.journalEmpty')}</EmptyList>
        ) : journal.error ? (
          <Notice>{journal.error}</Notice>
        ) : (
          <LoadingBars count={3} />
        )
      }
    />
  );
}

/** The balance is read by itself: without a journal it is still there. `onRetry`: reads what else may be missing. */
function BalanceCard({ onRetry }: { onRetry: () => void }) {
  const { t, language } = useTranslation();
  const navigation = useNavigation();
  const { userId } = useSession();
  const { businessId } = useParams<'BusinessBalance'>();
  // Decides whether the withdraw button is drawn; the amount shows either way.
  const { allowed: mayWithdraw } = useBusinessPermission(businessId, userId, 'TRESORERIE_GERER');
  // The key differs from the journal's, which keeps the two results and their errors apart.
  const { data, error, reload } = useCachedLoad(`businessBalance:${businessId}`, async () =>
    dataOf(await getBusinessBalance(businessId)),
  );
  // An error replaces the card only while there is no balance at all. Once one has been read, the
  // card stays, with the last figure known.
  if (!data && error) {
    // Picked by hand instead of through `t`: English for `en`, French for any other language.
    const [title, text] =
      language === 'en'
        ? ['Balance unavailable offline', 'Your money is safe. Reconnect to see your up-to-date balance.']
        : [
            'Solde indisponible sans connexion',
            'Votre argent est en sécurité. Reconnectez-vous pour voir le solde à jour.',
          ];
    return (
      <GlassCard style={styles.missing}>
        <AText w={700} size="lead">
          {title}
        </AText>
        <AText size="message">{text}</AText>
        <OutlineButton
          label={t('common.retry')}
          onPress={() => {
            // One press restarts both loads, this one and, through `onRetry`, the journal's.
            // Neither waits for the other.
            void reload();
            onRetry();
          }}
        />
      </GlassCard>
    );
  }
  // Until the first result the amount is "…". The test is on `data`, not on the figure, so a
  // balance of 0 is written as an amount.
  return (
    <View style={styles.card}>
      <DiagonalFill colors={['#0B5C47', '#0F6E56', '#12856A']} flat="#0B5C47" />
      <AText w={600} size="message" style={styles.onCard}>
        {t('businessBalance.pendingBalanceLabel')}
      </AText>
      <AText w={700} style={[styles.onCard, styles.balance]} numberOfLines={1} adjustsFontSizeToFit>
        {data ? money(data.balance) : '…'}
      </AText>
      <View style={styles.hint}>
        <Icon d={icons.clock} color="#FFFFFF" size={16} />
        <AText size="detail" style={styles.onCard}>
          {t('businessBalance.withdrawAnytime')}
        </AText>
      </View>
      {mayWithdraw && (
        <Press
          label={t('businessBalance.withdrawButton')}
          onPress={() => navigation.navigate('RetirerSolde', { businessId })}
          style={styles.withdraw}
        >
          <AText w={700} size="item" style={{ color: '#0B5C47' }}>
            {t('businessBalance.withdrawButton')}
          </AText>
        </Press>
      )}
    </View>
  );
}

/** Deposits of bookings belong to nobody yet. */
function Escrow({ count, total, usableCount }: BalanceJournal['escrow']) {
  // Rendered only when `count` is above 0, so the texts need no form for zero.
  const { t } = useTranslation();
  const { palette } = useAube();
  const navigation = useNavigation();
  const { businessId } = useParams<'BusinessBalance'>();
  // Ends two translation keys: 1 gives `escrowHeadOne` and `escrowSubOne`, 2 or more the `Many`
  // forms.
  const amount = count === 1 ? 'One' : 'Many';
  // Follows `usableCount`, not `count`. With 3 deposits of which 1 is usable, the heading takes
  // its `Many` form and the link its `One` form. At 0 the text is still built, but the link isn't
  // drawn.
  const link = t(
    usableCount === 1 ? 'businessBalance.startupBudgetsLinkOne' : 'businessBalance.startupBudgetsLinkMany',
    { count: usableCount },
  );
  return (
    <GlassCard style={[styles.escrow, { backgroundColor: palette.amber.bg }]}>
      <IconBadge d={icons.clock} tone="amber" size={42} />
      <View style={styles.fill}>
        <View style={styles.head}>
          <AText w={700} size="body" style={styles.fill}>
            {t(`businessBalance.escrowHead${amount}`, { count })}
          </AText>
          <AText w={700} size="body">
            {money(total)}
          </AText>
        </View>
        <AText size="detail" style={{ color: palette.amber.tx }}>
          {t(`businessBalance.escrowSub${amount}`, { count })}
        </AText>
        {usableCount > 0 && (
          <Press
            role="link"
            label={link}
            onPress={() => navigation.navigate('StartupBudgets', { businessId })}
            style={styles.link}
          >
            <AText w={600} size="message" style={styles.underlined}>
              {link}
            </AText>
            <Icon d={icons.forward} color={palette.ink} size={16} />
          </Press>
        )}
      </View>
    </GlassCard>
  );
}

/**
 * `overflow: 'hidden'` on `card` cuts the gradient to the rounded corners. `fill` serves twice:
 * for the column beside the badge, and for the heading, which pushes the total to the right edge.
 */
const styles = StyleSheet.create({
  fill: { flex: 1 },
  missing: { gap: 10 },
  whatFor: { marginTop: 14, marginHorizontal: 26, lineHeight: 20 },
  card: { marginTop: 14, marginHorizontal: 20, borderRadius: 26, padding: 20, overflow: 'hidden' },
  onCard: { color: '#FFFFFF' },
  balance: { fontSize: 34, marginTop: 4 },
  hint: { flexDirection: 'row', alignItems: 'center', gap: 6, marginTop: 6 },
  withdraw: {
    minHeight: 48,
    marginTop: 16,
    borderRadius: 24,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: '#FFFFFF',
  },
  escrow: { flexDirection: 'row', gap: 12 },
  head: { flexDirection: 'row', gap: 10 },
  link: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 6 },
  underlined: { textDecorationLine: 'underline' },
});
