/*
 * Shows the wallet's operations under one of four filters, grouped by day, with further pages on
 * request. useHistory owns the one History state: load marks it busy, and addPage then replaces
 * the entries, appends to them or records the failure. Days are grouped anew from all entries at
 * each render, so a day split between two pages keeps a single heading. After a failure the button
 * above the list asks for the first page again, while the one in the footer goes on from the
 * nextBefore cursor.
 */
import { useEffect, useState } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { getWalletHistory, type WalletFilter } from '@/api/wallet';
import { useTranslation } from '@/i18n/I18nProvider';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { OutlineButton } from '@/ui/buttons';
import { EmptyList } from '@/ui/EmptyList';
import { AubeHeader } from '@/ui/header';
import { ListCard } from '@/ui/ListCard';
import { LongList } from '@/ui/LongList';
import { OfflineBanner } from '@/ui/OfflineBanner';
import { AubeScreen, GlassCard, useScrollEnd } from '@/ui/screen';
import { useLatestAnswer } from '@/ui/showAnswer';
import { FilterChip, FilterRow } from '@/ui/tags';
import { AText, SectionLabel } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { EntryRow } from '../EntryRow';
import { addPage, type Day, emptyHistory, groupByDay, type History } from './history';

const FILTERS: WalletFilter[] = ['all', 'in', 'out', 'pending'];

/** Everything that the wallet has ever seen, day by day. */
export function HistoriquePmScreen() {
  const { t, language } = useTranslation();
  const scrollEnd = useScrollEnd();
  const { history, load } = useHistory(useParams<'HistoriquePm'>()?.initialFilter ?? 'all');
  const { filter } = history;
  return (
    <AubeScreen>
      <AubeHeader title={t('walletHistory.title')} screen="HistoriquePm" />
      {history.copiedAt && <OfflineBanner readAt={history.copiedAt} />}
      <View>
        <FilterRow>
          {FILTERS.map((name) => (
            <FilterChip
              key={name}
              label={t(`walletHistory.${name}`)}
              selected={name === filter}
              onPress={() => name !== filter && load(name)}
            />
          ))}
        </FilterRow>
      </View>
      <LongList
        data={groupByDay(history.entries, language === 'en')}
        keyExtractor={({ entries }) => entries[0]!.id}
        renderItem={({ item }) => <DayCard day={item} />}
        ListHeaderComponent={history.failed ? <Unavailable onRetry={() => load(filter)} /> : null}
        ListFooterComponent={<End history={history} onMore={() => load(filter, history.nextBefore)} />}
        contentContainerStyle={{ paddingBottom: scrollEnd }}
      />
    </AubeScreen>
  );
}

/**
 * The initial filter counts at mount only, for the first state and the first request; a later
 * change of the parameter loads nothing. The empty history starts out busy, so the first render
 * shows the spinner and not the text for an empty wallet.
 */
function useHistory(initialFilter: WalletFilter) {
  const show = useLatestAnswer();
  const [history, setHistory] = useState(() => emptyHistory(initialFilter));
  // Without a cursor this asks for a first page, which replaces the entries; with one, the page is
  // appended to them.
  const load = (filter: WalletFilter, before: string | null = null) => {
    // The filter changes at once, so that its chip is selected while entriesOf still names the
    // filter of the entries in view. addPage compares the two if the request fails.
    setHistory((shown) => ({ ...shown, filter, busy: true }));
    // addPage files the page under the filter in the state, not the one that was asked for, so a
    // reply to an earlier filter must not get here after a switch. No data becomes null, which
    // addPage takes as a failure.
    show(getWalletHistory(filter, before), ({ data, cachedAt }) =>
      setHistory((shown) => addPage(shown, before, data ? { ...data, cachedAt } : null)),
    );
  };
  useEffect(() => load(initialFilter), []);
  return { history, load };
}

function Unavailable({ onRetry }: { onRetry: () => void }) {
  const { t } = useTranslation();
  return (
    <GlassCard pad={[18, 18]}>
      <AText size="body">{t('walletHistory.unavailable')}</AText>
      <OutlineButton label={t('wallet.retry')} onPress={onRetry} style={styles.button} />
    </GlassCard>
  );
}

/**
 * The whole entry travels as the parameter of the next screen, which draws it without a request.
 */
function DayCard({ day }: { day: Day }) {
  const navigation = useNavigation();
  return (
    <>
      <SectionLabel>{day.label}</SectionLabel>
      <ListCard mt={6}>
        {day.entries.map((entry) => (
          <EntryRow
            key={entry.id}
            entry={entry}
            onPress={() => navigation.navigate('OperationPm', { entry })}
          />
        ))}
      </ListCard>
    </>
  );
}

/**
 * The order of the checks matters. Busy comes first, so the "more" button is gone while a page is
 * on its way and the same cursor is not asked for twice. An empty list after a failure does not
 * claim that there are no operations, as Unavailable already speaks above it. No cursor means no
 * further page.
 */
function End({ history, onMore }: { history: History; onMore: () => void }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const { busy, failed, entries, nextBefore } = history;
  if (busy) return <ActivityIndicator color={palette.brand} style={styles.spinner} />;
  if (entries.length === 0 && !failed) return <EmptyList>{t('walletHistory.empty')}</EmptyList>;
  if (!nextBefore) return null;
  return <OutlineButton label={t('walletHistory.more')} onPress={onMore} style={styles.more} />;
}

const styles = StyleSheet.create({
  button: { marginTop: 14 },
  spinner: { marginTop: 24 },
  more: { marginTop: 18, marginHorizontal: 20 },
});
