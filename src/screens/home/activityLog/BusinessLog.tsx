/*
 * Turns the loaded log into rows, splits them into those still to be watched and the others, and
 * shows them under a row of filters. The filter picks a set of rows, byDay groups it, and the
 * groups are flattened into one list of headings, rows and links, with the summary cards in the
 * list's header. Filter and opened days belong to the parent and change through its callback; the
 * row open in the detail sheet is the one state kept here. Totals are taken from the rows of today
 * whatever their set, so a watched cancellation still counts.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import type { AuditLogEntry } from '@/services/accounts/auditLog';
import { Avatar } from '@/ui/badges';
import { LinkText } from '@/ui/buttons';
import { EmptyList } from '@/ui/EmptyList';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { LongList } from '@/ui/LongList';
import { AmountRow } from '@/ui/notices';
import { GlassCard, useScrollEnd } from '@/ui/screen';
import { FilterChip, FilterRow } from '@/ui/tags';
import { AText, SectionLabel } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { ActivityRowView } from './ActivityRowView';
import {
  type ActivityRow,
  buildRow,
  byDay,
  dayLabel,
  figuresOf,
  isStillWatched,
  isToday,
  newestFirst,
  peopleOf,
} from './activity';
import { DetailSheet } from './DetailSheet';
import type { Log } from './useLog';
import { useMoney } from './useMoney';

/**
 * Kept above the business shown, so a person's id may be one that has no rows in the current log.
 */
export interface LogView {
  /** Everything, what is to be watched, or one person by id. */
  filter: 'ALL' | 'WATCH' | (string & {});
  /** The days of which every row is shown. */
  openedDays: string[];
}

interface BusinessLogProps {
  log: Log;
  businessId: string;
  userId: string;
  view: LogView;
  /**
   * Takes the fields to replace and keeps the others.
   */
  change: (part: Partial<LogView>) => void;
}

/** What the list shows, from the top down. */
type Item = { key: string } & (
  | { kind: 'day'; label: string }
  | { kind: 'row'; row: ActivityRow }
  | { kind: 'more'; count: number; day: string }
);

const WATCH_BOX_ROWS = 5;
/** A day with more rows than this shows the first ones only. */
const WHOLE_DAY_ROWS = 3;
/**
 * Must stay below WHOLE_DAY_ROWS. With 3 and 2, a day of three rows is whole, while a day of four
 * shows two and a link to the other two, so the link never stands for a single row.
 */
const SHORT_DAY_ROWS = 2;

export function BusinessLog({ log, businessId, userId, view, change }: BusinessLogProps) {
  const { t, language } = useTranslation();
  const [opened, open] = useState<ActivityRow | null>(null);
  const { filter, openedDays } = view;
  const money = useMoney();
  // The reader's id matters beyond the wording: an expense recorded by somebody else is to be
  // watched, the reader's own is not.
  const toRow = (entry: AuditLogEntry) =>
    buildRow(entry, { t, userId, articleNames: log.articleNames, money });
  // Watched rows come from mayMatter alone. An entry still to be watched that stood in entries but
  // not in mayMatter would be filtered out below and appear nowhere.
  const watched = log.mayMatter.map(toRow).filter(isStillWatched);
  // An entry may stand in both lists; dropping the watched ones here keeps it from showing twice,
  // or counting twice in the totals.
  const others = log.entries.map(toRow).filter((row) => !isStillWatched(row));
  // Two lists joined end to end are out of order, and the days and the person's card rely on the
  // newest coming first.
  const rows = [...watched, ...others].sort(newestFirst);
  const today = rows.filter(isToday);
  const people = peopleOf(rows);
  // Under 'ALL' the watched rows are left out of the days, since the box in the header already
  // shows them. A person's filter takes both sets.
  const shown =
    filter === 'ALL'
      ? others
      : filter === 'WATCH'
        ? watched
        : rows.filter(({ entry }) => entry.user_id === filter);

  // Each day becomes a heading, its rows and perhaps a link, all on one level, so that the list
  // can draw them one by one.
  const items = byDay(shown).flatMap(({ day, rows: ofDay }): Item[] => {
    // Days are cut short under 'ALL' alone; the other filters show each of their rows. Opening a
    // day lasts as long as the parent's view does.
    const isShort = filter === 'ALL' && ofDay.length > WHOLE_DAY_ROWS && !openedDays.includes(day);
    const first = isShort ? ofDay.slice(0, SHORT_DAY_ROWS) : ofDay;
    const count = ofDay.length - first.length;
    // The first row gives the heading its date, so byDay must not return an empty group. The
    // link's key has a prefix, because the bare day is already the heading's key.
    return [
      { kind: 'day', key: day, label: dayLabel(ofDay[0]!.entry.action_date, t, language) },
      ...first.map((row) => ({ kind: 'row' as const, key: row.entry.id, row })),
      ...(count > 0 ? [{ kind: 'more' as const, key: `more ${day}`, count, day }] : []),
    ];
  });

  // Touches the filter alone, so days opened under 'ALL' are still open on the way back to it.
  const chip = (value: LogView['filter'], label: string) => (
    <FilterChip
      key={value}
      label={label}
      selected={value === filter}
      onPress={() => change({ filter: value })}
    />
  );
  const watchLabel = t('activityLog.v2.watch');
  // With no rows at all, one text serves for each filter. Otherwise 'WATCH' has its own text for
  // an empty set, and a person without rows gets no card, which PersonCard counts on.
  return (
    <>
      <LongList
        data={items}
        keyExtractor={(item) => item.key}
        contentContainerStyle={{ paddingBottom: useScrollEnd() }}
        renderItem={({ item }) => {
          if (item.kind === 'day') return <SectionLabel>{item.label}</SectionLabel>;
          if (item.kind === 'row')
            return <ActivityRowView card row={item.row} onPress={() => open(item.row)} />;
          // What remains is a 'more' item. Its day joins openedDays, and on the next render that
          // day is whole and its link gone.
          return (
            <View style={styles.more}>
              <LinkText
                label={t('activityLog.v2.seeOthers', { count: item.count })}
                onPress={() => change({ openedDays: [...openedDays, item.day] })}
              />
            </View>
          );
        }}
        ListHeaderComponent={
          <>
            <Subtitle />
            <FilterRow>
              {chip('ALL', t('activityLog.v2.all'))}
              {chip('WATCH', watched.length > 0 ? `${watchLabel} · ${watched.length}` : watchLabel)}
              {people.length > 1 && people.map((person) => chip(person.userId, person.name))}
            </FilterRow>
            {rows.length === 0 ? (
              <EmptyList>{t('activityLog.emptyText')}</EmptyList>
            ) : filter === 'ALL' ? (
              <>
                <DayCard title={t('activityLog.today')} rows={today} />
                {watched.length > 0 && (
                  <WatchBox rows={watched} onOpen={open} onSeeAll={() => change({ filter: 'WATCH' })} />
                )}
              </>
            ) : filter === 'WATCH' ? (
              watched.length === 0 && <EmptyList>{t('activityLog.v2.nothingToWatch')}</EmptyList>
            ) : (
              shown.length > 0 && (
                <PersonCard rows={shown} ofDay={today} actionsToday={log.actionsToday.get(filter) ?? 0} />
              )
            )}
          </>
        }
      />
      <DetailSheet row={opened} businessId={businessId} userId={userId} onClose={() => open(null)} />
    </>
  );
}

function Subtitle() {
  const { t } = useTranslation();
  const { palette } = useAube();
  return (
    <AText size="message" style={{ marginHorizontal: 26, marginTop: 12, color: palette.muted }}>
      {t('activityLog.subtitle')}
    </AText>
  );
}

/**
 * Passes no ofDay, since its rows are already those of all people.
 */
function DayCard({ title, rows }: { title: string; rows: ActivityRow[] }) {
  return (
    <GlassCard>
      <AText w={700} size="lead" accessibilityRole="header">
        {title}
      </AText>
      <DayFigures rows={rows} />
    </GlassCard>
  );
}

/**
 * The figures of some rows, read in the light of ofDay when these are one person's. If the owner
 * notes an expense of 10 000 and a seller later brings it down to 4 000, the owner's rows alone
 * still say 10 000; the seller's entry is needed to count it as it stands.
 */
function DayFigures({ rows, ofDay }: { rows: ActivityRow[]; ofDay?: ActivityRow[] }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const money = useMoney();
  const { sales, expenses, cancellations } = figuresOf(rows, ofDay);
  return (
    <>
      <AmountRow label={t('activityLog.v2.sales')} value={money.alone(sales)} />
      <AmountRow label={t('activityLog.v2.expenses')} value={money.alone(expenses)} />
      <AmountRow
        label={t('activityLog.v2.cancellations')}
        value={String(cancellations)}
        color={cancellations > 0 ? palette.red.accent : undefined}
      />
    </>
  );
}

interface PersonCardProps {
  rows: ActivityRow[];
  /** Those of all people. */
  ofDay: ActivityRow[];
  /**
   * Comes from the log's own count, not from the length of rows; a person missing there has 0.
   */
  actionsToday: number;
}

function PersonCard({ rows, ofDay, actionsToday }: PersonCardProps) {
  const { t } = useTranslation();
  const { palette } = useAube();
  // Needs at least one row, which the caller checks. As the rows run newest first, the name is the
  // one on the latest entry.
  const { actor } = rows[0]!;
  // The card is shown for a person with older rows too; then the figures of today are simply zero.
  const today = rows.filter(isToday);
  const watch = today.filter((row) => row.watch).length;
  return (
    <GlassCard>
      <View style={styles.person}>
        <Avatar name={actor} />
        <View style={{ flex: 1 }}>
          <AText w={700} size="lead">
            {actor}
          </AText>
          <AText size="detail" style={{ color: palette.muted }}>
            {t('activityLog.v2.personSummary', { count: actionsToday, watch })}
          </AText>
        </View>
      </View>
      <DayFigures rows={today} ofDay={ofDay} />
    </GlassCard>
  );
}

/**
 * The box does not sort: it takes the first five in the order that mayMatter gave. With seven rows
 * it shows five and a link that says seven, and the link switches the filter to 'WATCH'.
 */
interface WatchBoxProps {
  rows: ActivityRow[];
  onOpen: (row: ActivityRow) => void;
  onSeeAll: () => void;
}

/** The latest of what the owner should look at. */
function WatchBox({ rows, onOpen, onSeeAll }: WatchBoxProps) {
  const { t } = useTranslation();
  const { palette } = useAube();
  return (
    <GlassCard pad={[14, 16, 8]} style={{ backgroundColor: palette.amber.bg }}>
      <View style={styles.caption}>
        <Icon d={icons.warning} color={palette.amber.accent} size={20} stroke={2} />
        <AText w={700} size="caption" style={{ color: palette.amber.accent, letterSpacing: 1.2 }}>
          {t('activityLog.v2.watch').toUpperCase()}
        </AText>
      </View>
      {rows.slice(0, WATCH_BOX_ROWS).map((row) => (
        <ActivityRowView key={row.entry.id} dated row={row} onPress={() => onOpen(row)} />
      ))}
      {rows.length > WATCH_BOX_ROWS && (
        <LinkText label={t('activityLog.v2.seeAllWatch', { count: rows.length })} onPress={onSeeAll} />
      )}
    </GlassCard>
  );
}

const styles = StyleSheet.create({
  more: { marginTop: 10 },
  person: { flexDirection: 'row', alignItems: 'center', gap: 12, marginBottom: 8 },
  caption: { flexDirection: 'row', alignItems: 'center', gap: 8 },
});
